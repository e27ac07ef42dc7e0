/*
 * Plays through ordering by hand, from the link on the item screen to the message afterwards,
 * against a simulated back end that keeps the orders it receives. The helpers open the order
 * screen, enter cases and read the quantities out of the sent requests. Cases and eaches differ by
 * a factor of twelve, so a mix-up of the two would show in the numbers.
 */
import { nextTick } from 'vue'
import { expect, test, vi } from 'vitest'
import { screens } from '@/core/screens/screens'
import {
  answer,
  backEnd,
  edit,
  enterStore,
  front,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
} from '@/tests/test-kit'
import type { ManualOrderMainController } from './manual-order-main.controller'

const oats = '01234567890'

/** Opens the order screen of an item that comes twelve to a case. */
async function order(item = {}, link = 'Order Item') {
  await enterStore({ features: ['@UA-PRAVON-API'], items: [{ upc: oats, ...item }] })
  await open('item-lookup', { upc: oats })
  await openOrder(link)
}

async function openOrder(link = 'Order Item') {
  await tap(link)
  await opened('manual-order-main')
}

const screen = () => front<typeof ManualOrderMainController>('manual-order-main')

/**
 * Sets the number of cases on the controller directly, without the checks of the input field.
 */
function place(cases: number) {
  screen().cases = cases
  return tap('PLACE ORDER')
}

/**
 * Lists the quantity of each order request so far, in eaches. Requests that failed or were
 * cancelled are included.
 */
const ordered = () =>
  backEnd.sent('placeManualOrder').map(({ body }) => /requestedOrderQty>(\d+)</.exec(body)![1])

const rows = () => screen().rows.map(({ type, quantity }) => `${type} ${quantity}`)

test('an order is sent in eaches, shows as pending and can be cancelled', async () => {
  await order()
  await reads(/Order will be placed on \w{3}, .* and estimated to arrive on/)
  expect(rows()).toEqual(['plannedText 12', 'plannedText 12'])
  await place(2)
  await opened('item-lookup')
  expect([told(), ordered()]).toEqual(['Your order has been placed', ['24']])

  await openOrder()
  expect(rows()).toEqual(['manualText 24', 'plannedText 12', 'plannedText 12'])
  // The 24 pending eaches come back as 2 cases of 12.
  expect(screen().cases).toBe(2)
  await tap('Delete')
  expect(await answer('Delete')).toBe('Delete Manual Order ')
  await opened('item-lookup')
  // Deleting is sent as an order of 0.
  expect([told(), ordered()]).toEqual(['Manual Order Deleted', ['24', '0']])

  await openOrder()
  expect(rows()).toEqual(['plannedText 12', 'plannedText 12'])
})

const arriving = { inTransitQty: 36, arrivalDate: '2027-03-14T00:00:00.000Z' }
const most = (quantity: number, more = {}) => ({ ordering: { most: quantity, ...more } })

// Each case orders 2 cases, or 24 eaches, against a limit of 20. The first shows that a fixed
// limit is reported before the 36 on their way, and that confirming sends 20. The last shows that
// the 36 on their way are mentioned before a limit that may be exceeded.
test.each<[title: string, msg: string, item: object, sent: string]>([
  [
    'The max orderable quantity is 20, and cannot be overridden.',
    'place an order for 20 instead?',
    { ...most(20), ...arriving },
    '20',
  ],
  ['The max orderable quantity is 20.', 'placing this order of 24?', most(20, { canExceed: true }), '24'],
  [
    'You already have 36 planned for arrival by Mar 14.',
    'placing this order of 24 more?',
    { ...most(20, { canExceed: true }), ...arriving },
    '24',
  ],
])('an order asks for confirmation: %s', async (title, msg, item, sent) => {
  await order(item)
  await place(2)
  await reads(msg)
  expect(await answer('CANCEL')).toBe(title)
  // Cancelling the question must send nothing, and the same order can then be placed again.
  expect(ordered()).toEqual([])
  await place(2)
  await answer('CONFIRM')
  await opened('item-lookup')
  expect(ordered()).toEqual([sent])
})

// With a fixed limit of 0 the question would offer a quantity of 0, and sending that would cancel
// the 12 already pending. Only a message appears.
test('if none may be ordered, the pending order stays', async () => {
  await order({ ...most(0), manualOrderQty: 12 })
  await place(1)
  expect(await answer('OK')).toBe('The max orderable quantity is 0, and cannot be overridden.')
  expect(ordered()).toEqual([])
})

test.each(['', '0', '.'])('"%s" cases can’t be ordered', async (cases) => {
  await order()
  screen().cases = cases
  await nextTick()
  expect(screen().canOrder).toBe(false)
  // A zero is a readable number, so it only disables the button. The other two entries can't be
  // read as numbers and also show the error.
  expect(textInSight().includes('Invalid Case Qty')).toBe(cases !== '0')
})

test('a refused number of cases is explained by the tap that would order it', async () => {
  await order()
  await edit(document.querySelector<HTMLInputElement>('.quantity input')!, '1,000', 0, 1)
  await tap('PLACE ORDER')
  // The refused entry leaves the button enabled, so the tap can explain the problem without
  // sending anything.
  expect([told(), ordered()]).toEqual([expect.stringContaining('Invalid Quantity: 1.000\n'), []])
})

test('an item that cannot be ordered says why', async () => {
  await order({ ordering: { refusal: { code: '-41' } } }, 'Order Info')
  await reads('Item is not orderable. This item is blocked for order by HO')
  expect(screen().canOrder).toBe(false)
})

test('an order that was refused or cancelled is reported, and trying again replaces it', async () => {
  await order()
  backEnd.spoilNext({ status: 500 }, 'placeManualOrder')
  await place(1)
  await opened('item-lookup')
  expect(told()).toBe('An error occurred while placing the order')

  await openOrder()
  backEnd.spoilNext('silence', 'placeManualOrder')
  await place(2)
  // The cancellation below is meant to hit a request that is already on its way, so the test waits
  // for the second one to be sent.
  await vi.waitFor(() => expect(ordered()).toHaveLength(2))
  await tap('Cancel')
  await opened('item-lookup')
  await reads('24 Rolled Oats Wholegrain: this may have been recorded. It does no harm to do it again.')
  // The back end has completed the cancelled request after all.
  backEnd.store.items.find(({ upc }) => upc === oats)!.manualOrderQty = 24
  // The back end now holds 24 while the screen knew of no pending order. The repeat still goes
  // through, because 24 is exactly what it orders.
  await tap('Try Again')
  await reads('Your order has been placed')
  await openOrder()
  expect(rows()).toEqual(['manualText 24', 'plannedText 12', 'plannedText 12'])
  expect(ordered()).toEqual(['12', '24', '24'])
})

test('after leaving while an order is sent, the associate can order again once the outcome is known', async () => {
  await order()
  const arrive = backEnd.hold('placeManualOrder')
  await place(2)
  await screens.back()
  await opened('item-lookup')
  // The status of the item was cleared before the order was sent, so the item screen has nothing
  // to base the link on.
  expect(textInSight()).not.toContain('Order Item')
  arrive()
  await openOrder()
  expect(rows()).toEqual(['manualText 24', 'plannedText 12', 'plannedText 12'])
})

test('an order screen that opens before the order plan is loaded waits for it', async () => {
  const out = { onHandQty: 0, backroomQty: 0, supplyOut: { reason: 'Flood' } }
  await enterStore({ features: ['@UA-PRAVON-API'], items: [{ upc: oats, ...arriving, ...out }] })
  backEnd.spoilNext('silence', 'languageCode=en-US')
  await open('item-lookup', { upc: oats })
  await openOrder()
  // The screen opened without the plan, so both rows appear only after it has asked for the supply
  // itself. The outage comes first, with a quantity of 0.
  await vi.waitFor(() => expect(rows()).toEqual(['dcOutText 0', 'inTransit 36']))
  await reads('This item is a Supply Out. Your order may not be fulfilled.')
})
