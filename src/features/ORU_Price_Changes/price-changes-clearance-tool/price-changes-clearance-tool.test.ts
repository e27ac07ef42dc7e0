/*
 * Drives the clearance screen against a simulated back end, from the printer setup to activation,
 * counting and the offer of a new clearance. The tests act as an associate would, by taps and
 * broadcast scans, and check the toasts, the list and the requests sent. Each test enters a store
 * first, and those that work items go through the printer setup as well.
 */
import { expect, test } from 'vitest'
import { broadcast } from '@/core/events'
import { screens } from '@/core/screens/screens'
import { answer, backEnd, choose, enterStore, open, opened, reads, tap, told } from '@/tests/test-kit'

const tool = 'price-changes-clearance-tool-activities'
const setup = 'price-changes-printer-setup'

/**
 * Expects the setup screen to be open already, because the gate sends the associate there on the
 * way to the tool. It finishes once the tool itself has opened.
 */
async function setUp(retailGroupDescription: string) {
  await opened(setup, { retailGroupDescription })
  await choose('SHELF LABEL')
  broadcast('scanned', '00A0F8123456')
  await tap('Next')
  await opened(tool)
}

test('clearances are worked item by item, once the printer is set up for them', async () => {
  await enterStore()
  await open('price-changes-departments')
  await reads('All Departments Clearance')
  document.querySelector<HTMLElement>('.screen:last-of-type .list button')!.click()
  await setUp('Clearance')
  await reads(/3 Items.*Teddy Bear.*Card Game.*Toy Car/)
  // Entered for all departments, so the request must carry no filter by department or location and
  // no sort order.
  expect(backEnd.sent('getPendingPriceChangeDetails')[0]!.body).not.toMatch(/deptNbr|noLocation|sortBy/)

  await tap('More', document.querySelector('.screen:last-of-type .scroll')!)
  await tap('Activate')
  await expect.poll(told).toBe('Item activated')
  await reads(/2 Items.*Card Game/)
  // One tap leads to one request. The list shrinking from 3 to 2 items comes from the activation
  // and not from a repeat.
  expect(backEnd.sent('activatePriceChange')).toHaveLength(1)
})

test('an activation whose reply was lost is recognised as done', async () => {
  await enterStore()
  await open(tool)
  await setUp('Clearance')
  await reads('3 Items')
  // The back end carries out the activation, but its reply gets lost. The app has to find out by
  // itself that the item is done.
  backEnd.spoilNext('unheard', 'activatePriceChange')
  await tap('More', document.querySelector('.screen:last-of-type .scroll')!)
  await tap('Activate')
  await expect.poll(told).toBe('Item activated')
  await reads(/2 Items.*Card Game/)
  // Sending the activation a second time would also end in the right toast, so the number of
  // requests is checked too.
  expect(backEnd.sent('activatePriceChange')).toHaveLength(1)
})

test('the outcome of an activation stays readable if the list can’t be reloaded', async () => {
  await enterStore()
  await open(tool)
  await setUp('Clearance')
  await reads('3 Items')
  // Set after the first list was read, so the failure hits the reload that follows the activation.
  // The toast must then hold both messages, the outcome first.
  backEnd.spoilNext({ status: 500 }, 'getPendingPriceChangeDetails')
  await tap('More', document.querySelector('.screen:last-of-type .scroll')!)
  await tap('Activate')
  await expect.poll(told).toMatch(/^Item activated\nFailed to load items/)
})

test('a financial count goes on from what was counted before', async () => {
  const beef = { upc: '21234500000', exception: 'CLEARANCE_PC', workType: 'PC', retailGroup: '3' }
  // A quantity of 3.75 is already stored, as if the count had been broken off earlier.
  await enterStore({ pendingPriceChanges: [{ ...beef, id: '7', screenActionCode: 'SCNT', quantity: 3.75 }] })
  await open(tool)
  await setUp('Clearance')
  await reads('1 Items')
  broadcast('scanned', beef.upc)
  await opened('price-changes-financial-count')
  await reads('Department 4')
  broadcast('scanned', '0100270101500400000')
  await expect.poll(told).toMatch('Updated financial count')
  // The scan adds 1 to the stored 3.75, which gives 4.75. Starting afresh would have left 1.
  expect(backEnd.store.pendingPriceChanges[0]!.quantity).toBe(4.75)
})

test('clearances can’t be worked without a printer', async () => {
  await enterStore()
  await open(tool)
  await opened(setup)
  await tap('Cancel')
  await opened('landingPage')
  expect(told()).toBe('Printer must be set to use Clearance Tool')
})

test('an item without clearance work can be put on clearance, unless the store has set its price already', async () => {
  await enterStore()
  // A price set by the store is under way for the oats, so they get the plain message. The rice
  // has none, and the question appears.
  const underWay = { description: 'SI_TEMPPRICE', startDate: '2027-01-02', endDate: '2027-01-09' }
  const [oats, rice] = backEnd.store.items
  oats!.priceChange = { underWay }
  await open(tool)
  await setUp('Clearance')
  await reads('3 Items')
  broadcast('scanned', oats!.upc)
  await expect.poll(told).toBe('No Pending Clearance Work for Item')
  broadcast('scanned', rice!.upc)
  expect(await answer('YES')).toBe('Create Store Clearance?')
  await opened('price-changes-store-initiated-creation', { priceChangeType: 'SI_CLEARANCE' })
  // Going back from the creation screen must return to the tool without another printer setup.
  void screens.back()
  await opened(tool)
})
