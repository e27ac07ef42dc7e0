import { beforeEach, expect, test } from 'vitest'
import { waits } from '@/core/overlays/layers'
import { useLanguage } from '@/core/text'
import { toasts } from '@/core/overlays/toastr'
import { user } from '@/core/user'
import { succeeds } from './changes'

beforeEach(async () => {
  await useLanguage('en')
  user.updateUser({ userId: 'mlopez7', siteId: 1234, countryCode: 'US' })
  toasts.length = 0
})

/** A change that ends when the test says so. */
function begun() {
  let end!: (failure?: object) => void
  const change = new Promise<void>((resolve, reject) => {
    end = (failure) => (failure ? reject(failure) : resolve())
  })
  return { change, end }
}

const refused = { errorCode: '400' }
const lost = { status: -1 }

test.each([
  ['made', undefined, true, []],
  ['refused', refused, false, ['An error occurred while making the updates']],
  ['not answered', lost, false, [expect.stringMatching(/^Oats: this may have been recorded/)]],
])('whoever made a change is told how it ended: %s', async (_, failure, isMade, told) => {
  for (const changer of ['mlopez7', 'tnguyen']) {
    toasts.length = 0
    const { change, end } = begun()
    const outcome = succeeds('Oats', change, 'errUpdates')
    user.updateUser({ userId: changer, siteId: 1234, countryCode: 'US' })
    end(failure)
    const isStillThere = changer === 'mlopez7'
    expect(await outcome).toBe(isMade && isStillThere)
    expect(toasts.map(({ message }) => message)).toEqual(isStillThere ? told : [])
  }
})

test('a quiet change covers nothing', async () => {
  for (const isQuiet of [true, false]) {
    const { change, end } = begun()
    const outcome = succeeds('Oats', change, 'errUpdates', { isQuiet })
    expect(waits).toHaveLength(isQuiet ? 0 : 1)
    end()
    await outcome
  }
})
