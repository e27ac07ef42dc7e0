/*
 * Checks that newPrecounts settles a precount by the associate who made it, not by whoever is
 * signed in when the answer is finally looked up.
 */
import { expect, test } from 'vitest'
import { user } from '@/core/user'
import { backEnd, enterStore } from '@/tests/test-kit'
import { makePrecount, newPrecounts } from './new-precounts'

test('after an associate made a precount without an answer, the next one still learns its label', async () => {
  await enterStore()
  const place = { fixtureType: 'ENDCAP', location: '9.9' }
  const list = (...barcodes: [barcodeId: string, lastChangeUserId: string][]) => {
    const precountTaskList = barcodes.map(([barcodeId, lastChangeUserId]) => ({
      task: { ...place, barcodeId, lastChangeUserId },
    }))
    const body = JSON.stringify({ inventoryPrepStatusDetail: { precountTaskList } })
    backEnd.spoilNext({ body }, '/precount/ENDCAP')
  }
  const { userid } = backEnd.user
  list(['IAF1', userid])
  const givenUp = { status: -1, aborted: true }
  const wish = { ...place, about: 'A1', name: 'A9-9' }
  await expect(makePrecount(wish, () => Promise.reject(givenUp))).rejects.toBe(givenUp)
  await user.updateUser({ userId: 'next' })
  // The first associate's labels have grown from one to two, which equals `after`, so the one
  // missing from `former` is the new label: IAF3. IAF2 is new too, but has another maker.
  list(['IAF1', userid], ['IAF2', 'next'], ['IAF3', userid])
  expect(await newPrecounts.settle('A1')).toMatchObject([{ label: { barCode: 'IAF3' } }])
})
