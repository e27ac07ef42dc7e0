/*
 * Drives the review screen through taps and typed entries against a simulated back end. The tests
 * cover choosing, replacing and undoing counts, a retry after a failed submission, and leaving
 * when there is nothing to work with. Each test starts with an AUDIT task in hand, because the
 * screen requests nothing without one.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { answer, backEnd, enterStore, open, opened, reads, tap, told, type } from '@/tests/test-kit'
import { countTask } from '../common/count-task'

const entry = (GTIN: number, first: number, second: number) => ({
  GTIN,
  location: 'Deli case',
  countQuantity: { inventoryCount: first, financialCount: first },
  auditQuantity: { inventoryCount: second, financialCount: second },
})

/**
 * Takes a list or a single entry, as the adapter accepts both. The second test passes a bare
 * object.
 */
const replyWith = (itemMismatch: object) =>
  backEnd.spoilNext({ body: JSON.stringify({ itemMismatchDetails: { itemMismatch } }) }, 'seqNbr=1')

const submitted = () => backEnd.sent('RELEASE').map(({ body }) => JSON.parse(body).mismatchItemQtySubmision)

const row = (place: number) => document.querySelectorAll('.fresh')[place]!

beforeEach(async () => {
  await enterStore({ audits: [{ id: 'A2', status: 'INITIAL' }] })
  appCache().add('invAuditId', 'A2')
  const precount = backEnd.store.inventory.precounts[0]!
  precount.items = [{ upc: '01234567890', quantity: 3, audited: 4 }]
  countTask.set({ ...precount, taskType: 'AUDIT' })
})

test('each item is settled with one of its counts, or with a new one', async () => {
  // The first count of 3.14159 is rounded to two decimals by the adapter, so the row reads 3.14.
  replyWith([entry(12345678905, 3.14159, 4), entry(70160202409, 5, 6)])
  await open('freshAuditCountReview')
  await reads(/Rolled Oats.*Deli case.*3\.14.*Lemonade Can/)
  await tap('Second Count 4')
  await tap('submit counts')
  // Only the first item has a choice so far, so the submission is refused before anything is sent.
  expect(told()).toBe('Please choose correct quantities for all items')
  await tap('New Count', row(1))
  const field = row(1).querySelector('input')!
  await type(field, '9')
  // The first submission fails. The choices must survive it, since the second tap on submit
  // follows without choosing again.
  backEnd.spoilNext({ status: 500 }, 'RELEASE')
  await tap('submit counts')
  await answer('OK')
  await tap('submit counts')
  await vi.waitFor(() => expect(told()).toBe('Corrected counts submitted successfully'))
  await opened('landingPage')
  // Index 0 holds the failed submission and index 1 the repeated one. Each chosen number is sent
  // as both the inventory and the financial count.
  expect(submitted()[1]).toMatchObject({
    taskType: 'RELEASE',
    entries: [
      { gtin: 12345678905, inventoryCount: 4, financialCount: 4 },
      { gtin: 70160202409, inventoryCount: 9, financialCount: 9 },
    ],
  })
})

test('an empty new count is no count, and a choice can be undone', async () => {
  replyWith(entry(12345678905, 3, 4))
  await open('freshAuditCountReview')
  await tap('First Count 3')
  // Tapping the chosen count again takes the choice back, which leaves the item without a
  // quantity.
  await tap('First Count 3')
  await tap('submit counts')
  await tap('New Count', row(0))
  expect(row(0).querySelector('input')!.value).toBe('')
  await tap('submit counts')
  // The empty field counts as no choice and is not sent as 0.
  expect(told()).toBe('Please choose correct quantities for all items')
  await tap('Cancel', row(0))
  await tap('submit counts')
  // None of the three attempts to submit may have reached the back end.
  expect(submitted()).toEqual([])
})

test.each([
  ['no task is in hand', () => countTask.remove(), 'Unable to get current location details'],
  [
    'the counts can’t be loaded',
    () => backEnd.spoilNext({ status: 500 }, 'seqNbr=1'),
    'An error occurred while getting mismatch details',
  ],
])('when %s, OK leads back', async (_, spoil, message) => {
  spoil()
  await open('freshAuditCountReview')
  await reads(message)
  await answer('OK')
  await opened('landingPage')
})
