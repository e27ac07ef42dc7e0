/*
 * Drives the two approval screens as a manager would, against a simulated back end. Each test
 * starts with the same two counted items, goes through the departments to the items, makes
 * decisions and then checks the screen, the messages, the requests sent and the stock in the
 * store. Failures are arranged with `spoilNext`, which has to come before the tap that sends the
 * request in question. An item that the manager hasn't touched counts as approved.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { screens } from '@/core/screens/screens'
import { answer, backEnd, enterStore, open, opened, reads, tap, textInSight, told } from '@/tests/test-kit'
import { soapReply } from '../../../../simulator/back-end/soap'
import { NO_COUNT } from '../../../../simulator/store/item'
import type { ManagerApprovalsMainController } from './manager-approvals-main.controller'

/**
 * With its count of 1, bread gains 1 × 10 = 10.00.
 */
const bread = { upc: '61000000001', description: 'Bread', onHandQty: 0, retail: 10 }
/**
 * With its count of 8, rolls lose 1 × 4.50, so both changes together are worth 5.50.
 */
const rolls = { upc: '61000000002', description: 'Rolls', onHandQty: 9, retail: 4.5 }

beforeEach(() =>
  enterStore({
    items: [
      { ...bread, acctDeptNbr: '8', pendingSalesFloorCountQty: 1 },
      { ...rolls, acctDeptNbr: '8', pendingSalesFloorCountQty: 8 },
    ],
  }),
)

/**
 * Goes through the list of departments, where the row's text is the name "8 BAKERY" directly
 * followed by the quantity 2. Waiting for "Bread" makes sure that the items have arrived before a
 * test makes decisions.
 */
const openBakery = async () => {
  await open('managerApprovalsDepts')
  await tap('8 BAKERY2')
  await opened('managerApprovalsMain')
  await reads('Bread')
}

/** Place 0 is bread, place 1 is rolls. */
const choose = async (place: 0 | 1, decision: string) =>
  tap(decision, await vi.waitFor(() => document.querySelectorAll('[role=radiogroup]')[place]!))

/** On the screen in front: what it covers comes first. */
const chosen = () =>
  [...document.querySelectorAll('[aria-checked=true]')].slice(-2).map((one) => one.textContent!.trim())
const total = () => document.querySelector('footer b')!
const refusal = (code: string, description = '') =>
  soapReply({ reply: { error: { success: 'false', code, description } } })
/**
 * The two items entered above are the last in the store, bread before rolls.
 */
const stock = () => backEnd.store.items.slice(-2).map(({ onHandQty }) => onHandQty)

// Bread denied leaves -4.50 from the rolls. With the rolls set to "NO ACTION" as well, nothing is
// approved and the total is 0.00.
test('the total counts only approved items, and all decisions are sent', async () => {
  await openBakery()
  expect(total().textContent).toMatch(/5\.50/)
  await choose(0, 'DENY')
  expect(total().textContent).toMatch(/-\s*4\.50/)
  expect(total().className).toContain('bad')
  await choose(1, 'NO ACTION')
  expect(total().textContent).toMatch(/0\.00/)
  for (const [all, worth] of [
    ['Deny All', /0\.00/],
    ['Approve All', /5\.50/],
  ] as const) {
    // The choices for all items are behind "More", which has to be opened again for each of them.
    await tap('More')
    await tap(all)
    await vi.waitFor(() => expect(total().textContent).toMatch(worth))
  }
  await choose(0, 'DENY')
  await tap('FINALIZE')
  await opened('managerApprovalsDepts')
  expect(told()).toBe('Successfully finalized the items')
  // Bread was denied and keeps 0; rolls were approved and take the count of 8.
  expect(stock()).toEqual([0, 8])
  // One request came from opening the departments and one from returning to them, as that screen
  // isn't cached.
  expect(backEnd.sent('GetProductCountChangeRequestSummary')).toHaveLength(2)
})

test('items left for later stay on the screen, and finalizing without a decision is refused', async () => {
  await openBakery()
  await choose(1, 'NO ACTION')
  await tap('FINALIZE')
  // Waits for bread to go first, because "Rolls" is in sight before finalizing too and would prove
  // nothing.
  await vi.waitFor(() => expect(textInSight()).not.toContain('Bread'))
  await reads('Rolls')
  expect(told()).toBe('Successfully finalized the items')

  // Only the rolls are left, still without a decision, so this must send nothing that changes the
  // stock.
  await tap('FINALIZE')
  await reads('Approve/Deny at least one item and retry')
  await answer('OK')
  expect(chosen()).toEqual(['NO ACTION'])
  expect(stock()).toEqual([1, 9])
})

// Opening another screen on top keeps the decisions, even when the manager returns by way of the
// departments. Only `back` from the items discards them, after which both items are approved
// again.
test('a manager who was called away finds their decisions again, and going back gives them up', async () => {
  await openBakery()
  await choose(0, 'DENY')
  await open('item-lookup', { upc: rolls.upc })
  await openBakery()
  expect(chosen()).toEqual(['DENY', 'APPROVE'])
  await screens.back()
  await tap('8 BAKERY2')
  await reads('Bread')
  await vi.waitFor(() => expect(chosen()).toEqual(['APPROVE', 'APPROVE']))
})

test('an item left for later stays so if the manager is called away while the list loads again', async () => {
  await openBakery()
  await choose(1, 'NO ACTION')
  // The reply is held so that the next load of the list can be silenced before finalizing ends.
  // Once `arrive` lets the reply through, the list stays without an answer while the manager goes
  // elsewhere and returns.
  const arrive = backEnd.hold('FinalizeCountChangeRequest')
  await tap('FINALIZE')
  await vi.waitFor(() => expect(backEnd.sent('FinalizeCountChangeRequest')).toHaveLength(1))
  backEnd.spoilNext('silence', 'getPIOHInfo')
  arrive()
  await vi.waitFor(() => expect(backEnd.sent('getPIOHInfo')).toHaveLength(3))
  await open('item-lookup', { upc: rolls.upc })
  await screens.back()
  await reads('Rolls')
  expect(chosen()).toEqual(['NO ACTION'])
})

// The wording of a refusal counts as well as its code: a description about authorization gives the
// same reason with 405 and 400. Otherwise 405 means that another user has the department, and 400
// gives the general message.
test.each([
  [refusal('405', 'User not authorized'), 'Current user is not authorized to approve the changes'],
  [refusal('405', 'In use'), 'This department is being reviewed by another user'],
  [refusal('400', 'The user is unauthorized'), 'Current user is not authorized to approve the changes'],
  [refusal('400', 'In use'), 'An error occurred while finalizing items'],
])('a refusal shows its reason, and the decisions are kept', async (reply, reason) => {
  await openBakery()
  await choose(0, 'DENY')
  backEnd.spoilNext(reply, 'FinalizeCountChangeRequest')
  await tap('FINALIZE')
  await reads(reason)
  await answer('OK')
  await vi.waitFor(() => expect(chosen()).toEqual(['DENY', 'APPROVE']))
  expect(screens.front!.state).toBe('managerApprovalsMain')
})

/** Marks bread as decided in the store. */
const decideBread = () => (backEnd.store.items.at(-2)!.pendingSalesFloorCountQty = NO_COUNT)

// The store refuses the request as a whole, although bread has been decided by then. The list must
// drop bread but keep the decision on the rolls.
test('if the store has recorded only some decisions, those items are not offered again', async () => {
  await openBakery()
  await choose(1, 'DENY')
  backEnd.spoilNext(refusal('400', 'Not waiting'), 'FinalizeCountChangeRequest')
  await tap('FINALIZE')
  await reads('An error occurred while finalizing items')
  // Done while the message is still open, so that the list shown after "OK" no longer holds bread.
  decideBread()
  await answer('OK')
  await vi.waitFor(() => expect(chosen()).toEqual(['DENY']))
  expect(textInSight()).not.toContain('Bread')
})

test('after a lost reply, nothing can be finalized until the list has been loaded again', async () => {
  await openBakery()
  await choose(1, 'DENY')
  backEnd.spoilNext('silence', 'FinalizeCountChangeRequest')
  await tap('FINALIZE')
  await vi.waitFor(() => expect(backEnd.sent('FinalizeCountChangeRequest')).toHaveLength(1))
  // Both lines must precede "Cancel": giving up the wait for the lost reply makes the screen load
  // the list again, and that load is to fail too.
  backEnd.spoilNext('silence', 'getPIOHInfo')
  decideBread()
  await tap('Cancel')
  await vi.waitFor(() => expect(backEnd.sent('getPIOHInfo')).toHaveLength(3))
  expect(told()).toBe('8 BAKERY: this may have been recorded. It does no harm to do it again.')
  await tap('Cancel')
  await reads('Try Again')
  // Without a fresh list it is unknown which items still wait, so the screen offers only another
  // try.
  expect(textInSight()).not.toMatch(/FINALIZE|error/)

  await tap('Try Again')
  await vi.waitFor(() => expect(chosen()).toEqual(['DENY']))
  expect(textInSight()).not.toContain('Bread')
  // Rolls are the last item and have a decision, so nothing remains and the departments open.
  await tap('FINALIZE')
  await opened('managerApprovalsDepts')
})

// After the message there is nothing to show, so "OK" leads to the landing page.
test.each([
  ['500', 'The departments are under review by another user'],
  ['100', 'An error occurred while getting the list of departments'],
])('if the departments fail to load, a message tells why and leads back: %s', async (code, reason) => {
  backEnd.spoilNext(refusal(code), 'GetProductCountChangeRequestSummary')
  await open('managerApprovalsDepts')
  await reads(reason)
  await answer('OK')
  await opened('landingPage')
})

// These codes mean an empty list and not a failure, so a passing message is enough and no "OK" is
// needed.
test.each(['404', '300'])('without counts to approve, the screen closes at once: %s', async (code) => {
  backEnd.spoilNext(refusal(code), 'GetProductCountChangeRequestSummary')
  // Not awaited, because the screen closes by itself instead of staying open.
  void open('managerApprovalsDepts')
  await vi.waitFor(() => expect(told()).toBe('There are no departments to be reviewed'))
  await opened('landingPage')
})

test('an unchanged quantity has no value, and items with missing details can still be decided', async () => {
  // Builds an item as the back end sends it, without a name or places. The value is 7 even if the
  // quantity stays the same.
  const change = (onHand: number, newOnHand?: number) => ({
    globalTradeItem: { gtin: '1' },
    item: { number: '1' },
    onHandUnit: { quantity: { amount: onHand } },
    productCountChangeRequests: {
      productCountChangeRequest: {
        suggestedQOH: { amount: newOnHand },
        suggestedQOHChange: { amount: 0 },
        priceAdjustment: { amount: { value: 7 } },
      },
    },
  })
  // Replaces only the next reply with the items, so it is called before each opening of the
  // screen.
  const answerWith = (...oHInfo: object[]) =>
    backEnd.spoilNext(soapReply({ getPIOHInfoResponse: { oHInfo } }), 'getPIOHInfo')
  // Only the change from 5 to 6 counts, which makes the total 7.00 and not 14.00.
  answerWith(change(5, 5), change(5, 6))
  await open<typeof ManagerApprovalsMainController>('managerApprovalsMain', { deptNbr: '8' })
  await reads(/Items\s*2/)
  expect(total().textContent).toMatch(/7\.00/)
  // Both values are 7, so the adapter's sort leaves them in order and its `reverse` swaps them.
  // Place 1 is therefore the unchanged item, and denying it leaves the total at 7.00.
  await choose(1, 'DENY')
  expect(total().textContent).toMatch(/7\.00/)
  await screens.back()

  // The second item lacks its new quantity. The adapter throws for it, so the whole list fails,
  // including the complete item.
  answerWith(change(5, 5), change(5))
  await open('managerApprovalsMain', { deptNbr: '8' })
  await reads('An error occurred while fetching items')
})
