import { beforeEach, expect, test } from 'vitest'
import { waits } from '@/core/overlays/layers'
import { useLanguage } from '@/core/text'
import { toasts } from '@/core/overlays/toastr'
import { succeeds } from './changes'

beforeEach(async () => {
  await useLanguage('en')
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
])('the associate is told how a change ended: %s', async (_, failure, isMade, told) => {
  const { change, end } = begun()
  const outcome = succeeds('Oats', change, 'errUpdates')
  end(failure)
  expect(await outcome).toBe(isMade)
  expect(toasts.map(({ message }) => message)).toEqual(told)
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
