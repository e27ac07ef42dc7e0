/*
 * Works the picks of one bin through the screens and compares the list on show with the simulated
 * store behind it. A helper gives the bin's items their pick quantities, takes the bin in hand and
 * goes through the bin's main screen to its picks. From there the tests scan, pick or remove
 * items, some with replies that fail or get lost. What matters throughout is that the list agrees
 * with what was really recorded, so that no item is offered twice or lost.
 */
import { beforeEach, expect, test, vi } from 'vitest'
import { broadcast } from '@/core/events'
import { cancelPendingServiceCalls } from '@/core/overlays/loading'
import { screens } from '@/core/screens/screens'
import { takeInHand } from '@/shared/bins/bin-selection'
import { answer, backEnd, enterStore, front, open, opened, reads, tap, told } from '@/tests/test-kit'
import type { BackroomToolMainController } from './backroom-tool-main.controller'
import type { BackroomToolPicksController } from './backroom-tool-picks.controller'

const bin = () => backEnd.store.bins[0]!
/**
 * The place counts the items held by the bin, whereas a card's place counts the rows on screen.
 * The two differ once a row above has gone.
 */
const item = (place: number) => backEnd.store.items.find(({ upc }) => upc === bin().items[place]!.upc)!
const card = (place: number) => document.querySelectorAll('.bin-item')[place]!

const listed = () =>
  front<typeof BackroomToolPicksController>('backroom-tool-picks').items.map(
    ({ description, displayQuantity }) => [description, displayQuantity],
  )

/** Opens the picks as the associate does, from the count of the bin. */
async function getPicks(...quantities: number[]) {
  // Items beyond the given quantities get 0 and so stay off the list. The count on the button is
  // of items, not pieces: 2 and 24 pieces give "GET PICKS (2)".
  bin().items.forEach((held, place) => (held.pickQuantity = quantities[place] ?? 0))
  const { sgln } = bin()
  takeInHand({ bin: '001/001/001', sgln, nbrOfPicks: quantities.length })
  await open('backroomToolMain', { sgln, sensitivityLevel: 3 })
  await tap(`GET PICKS (${quantities.length})`)
  await opened('backroom-tool-picks', { sgln })
  await vi.waitFor(() => expect(listed()).toHaveLength(quantities.length))
}

async function pick(place: number, lessBy = 0) {
  broadcast('scanned', item(place).upc)
  await reads(`Pick${item(place).description}`)
  const dialog = document.querySelector('.dialog')!
  // The dialog starts at the full quantity, so this is also the number left to pick: 24 less by 1
  // picks 23 and leaves 1.
  for (let times = 0; times < lessBy; times++) await tap('Decrease', dialog)
  await answer('PICK')
}

beforeEach(async () => {
  await enterStore()
  await open('backroomToolStart')
})

test('an item leaves the list with its last piece, and the last item leads back to the start', async () => {
  await getPicks(2, 24)
  // Going for the picks must not by itself record an audit of the bin.
  expect(backEnd.store.binAudits).toEqual([])
  await pick(1, 1)
  await vi.waitFor(() => expect(listed()[1]).toEqual(['Mac & Cheese', 1]))
  expect([told(), bin().items[1]!.quantity]).toEqual(['Pick Successful', 49])
  await pick(1)
  await vi.waitFor(() => expect(listed()).toEqual([['Rolled Oats Wholegrain', 2]]))

  await screens.back()
  await tap('GET PICKS (1)')
  await reads('Rolled Oats')
  backEnd.spoilNext({ status: 500 }, 'finalizePick')
  // A failed pick keeps the item in the list, so the same scan works again after the message.
  await pick(0)
  await reads('An error occurred while trying to work the pick.')
  await answer('OK')
  await pick(0)
  await opened('backroomToolStart')
})

test.each([
  ['a pick', 'finalizePick', () => pick(0)],
  ['a removal', 'removeItemFromBin', () => tap('More', card(0)).then(() => tap('Not in Bin'))],
])('after %s with a lost reply, the item is not offered again', async (_, change, make) => {
  // The store makes the change and only the reply is lost, so the list must follow the store and
  // not the failure.
  await getPicks(2, 24)
  backEnd.spoilNext('unheard', change)
  await make()
  await vi.waitFor(() => expect(listed()).toEqual([['Mac & Cheese', 24]]))
})

test('after a pick without a reply, the next pick of the item is sent', async () => {
  await getPicks(2, 24)
  backEnd.spoilNext('unanswered', 'finalizePick')
  await pick(1, 22)
  await vi.waitFor(() => expect(backEnd.sent('finalizePick')).toHaveLength(1))
  cancelPendingServiceCalls(true)
  const what = '2 Mac & Cheese out of 001/001/001'
  await vi.waitFor(() => expect(told()).toMatch(`${what}: this may have been recorded`))
  await vi.waitFor(() => expect(listed()[1]).toEqual(['Mac & Cheese', 22]))
  // Scanning the item again first settles the pick in doubt, and opens no dialog until the outcome
  // is told.
  broadcast('scanned', item(1).upc)
  await vi.waitFor(() => expect(told()).toBe(`${what}: this was recorded.`))
  await vi.waitFor(() => expect(backEnd.sent('getBinItemInformation')).toHaveLength(5))
  // Of the 22 left, 3 are picked, which leaves 19 both on screen and in the store.
  await pick(1, 19)
  await vi.waitFor(() => expect(told()).toBe('Pick Successful'))
  expect([listed()[1], bin().items[1]!.pickQuantity]).toEqual([['Mac & Cheese', 19], 19])
})

test('scanning a case finds its item; an item that is not in the list is refused', async () => {
  await getPicks(2)
  // This item is in the bin but has no picks, so being in the bin is not enough.
  broadcast('scanned', item(1).upc)
  await vi.waitFor(() => expect(told()).toBe('Scanned item is not in the pick list'))
  broadcast('scanned', item(0).caseUpc)
  await reads('PickRolled Oats')
  expect(await answer('CANCEL')).toBe('Pick')
})

test('"Not in Bin" removes the item from the bin without asking', async () => {
  await getPicks(2, 24)
  backEnd.spoilNext({ status: 500 }, 'removeItemFromBin')
  await tap('More', card(0))
  await tap('Not in Bin')
  await vi.waitFor(() => expect(told()).toBe('An error occurred while removing the item from the bin'))
  expect(listed()).toHaveLength(2)
  await tap('More', card(0))
  await tap('Not in Bin')
  await vi.waitFor(() => expect(listed()).toEqual([['Mac & Cheese', 24]]))
  // The bin held three items. The removal took one from the store as well as from the list.
  expect(bin().items).toHaveLength(2)
})

// Pounds are shown in cases, rounded up to the next half: 23 of 40 gives 1, and 23 of 10 gives
// 2.5. Without a case size there is nothing to divide by, so the quantity stays as it is.
test.each([
  ['LB', 40, 23, 1],
  ['lb', 10, 23, 2.5],
  ['EA', 10, 23, 23],
  ['LB', 0, 23, 23],
])('an item sold by %s in cases of %i: %i are shown as %f', async (uom, casePackQty, quantity, shown) => {
  Object.assign(item(1), { acctDeptNbr: '94', uom, casePackQty })
  await getPicks(2, quantity)
  expect(listed()[1]).toEqual(['Mac & Cheese', shown])
  await pick(1)
  await vi.waitFor(() => expect(listed()).toHaveLength(1))
  // The request is in the item's own unit, so the rounding shows in it: 2.5 cases of 10 are sent
  // as 25, not 23.
  const told = shown === quantity ? quantity : shown * casePackQty
  expect(backEnd.sent('finalizePick')[0]!.body).toContain(`qtyPicked>${told}<`)
})

test.each([
  ['laid the bin down', () => open('sendFeedback')],
  [
    'taken another bin in hand',
    async () => {
      await open('languages')
      // The other bin is taken while the picks are out of sight, so they no longer belong to the
      // bin in hand on the way back.
      takeInHand({ bin: '001/001/002', sgln: backEnd.store.bins[1]!.sgln })
    },
  ],
])('an associate who has %s doesn’t reload the picks on the way back', async (_, turnAway) => {
  await getPicks(2)
  await turnAway()
  // Clearing the record makes the count below cover only the way back.
  backEnd.requests.length = 0
  await screens.back()
  await opened('backroomToolMain')
  expect(backEnd.sent('getBinItemInformation')).toHaveLength(0)
  await vi.waitFor(() =>
    expect(front<typeof BackroomToolMainController>('backroomToolMain').audit.isOpen).toBe(true),
  )
  await tap('GET PICKS (1)')
  await reads('Rolled Oats')
})
