/*
 * Runs the fresh production screens against a simulated back end, from the department selection to
 * the recorded quantities. Most tests open a screen, enter a quantity through its controller, tap
 * a button and then compare the messages, the list and the requests. Replies can be spoiled, lost
 * or held back, which shows what happens to an order in doubt. Every test starts in the same store
 * at noon, and many expected numbers follow from the 4 that each shift has produced by then.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { appConfig } from '@/core/app-config'
import { hardwareKey } from '@/core/device/hardware-key'
import { broadcast } from '@/core/events'
import { toasts } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { settings } from '@/core/settings'
import { user } from '@/core/user'
import { menus } from '@/shared/menus'
import { followLink } from '@/shell/landing-page/deep-links'
import type { LayoutInfo } from '@/shell/layout/layout.controller'
import {
  answer,
  backEnd,
  enterStore,
  front,
  handOverDuring,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
} from '@/tests/test-kit'
import { enter } from '@/tests/test-steps'
import type { FreshProductionItemListProductionController } from './fresh-production-production/fresh-production-item-list-production.controller'
import type { FreshProductionItemProductionController } from './fresh-production-production/fresh-production-item-production.controller'
import type { FreshProductionPrinterSetupController } from './fresh-production-production/fresh-production-printer-setup.controller'

/**
 * Each shift has produced 4 and, unless told otherwise, planned 10, so 6 remain.
 */
const shift = (
  shiftId: number,
  shiftDesc: string,
  start: string | null,
  end: string | null,
  planned = 10,
) => ({
  shiftId,
  shiftDesc,
  shiftStartTime: start,
  shiftEndTime: end,
  todayPlannedQty: planned,
  todayActualProductionQty: 4,
})
/**
 * An item may be made without shifts, in which case the list has dashes instead of numbers.
 */
const item = (name: string, upcNbr: string, ...shiftList: object[]) => ({
  fpsSellProductDesc: name,
  upcNbr,
  requireLabelPrintFlg: 1,
  shiftList,
})
/**
 * Early is over at the time of the tests, and Midday is the current shift.
 */
const early = shift(1, 'Early', '05:00:00', '11:00:00')
const midday = shift(2, 'Midday', '11:00:00', '17:00:00')
const area = (
  department: string,
  productAreaId: number,
  productAreaName: string,
  ...sellUpcList: object[]
) => ({
  department,
  productAreaId,
  productAreaName,
  sellUpcList,
})

beforeEach(async () => {
  // Only `Date` is replaced. Timers go on as usual, because the waiting in these tests depends on
  // them.
  vi.useFakeTimers({ now: new Date('2025-12-19T12:00:00'), toFake: ['Date'] })
  // The store is entered anew for each test, so nothing recorded in one test changes the numbers
  // of the next.
  await enterStore({
    site: '100',
    // The simulated store changes these records, so it gets a copy.
    freshAreas: structuredClone([
      area('98', 1, 'Bread', item('Baguette', '002003210000', early, midday)),
      area('98', 2, 'Cakes', item('Pie', '002003410000', early, shift(4, 'No Shift', null, null))),
      area('80', 1, 'Salads', item('Coleslaw', '002005310000')),
    ]),
  })
})
afterEach(() => void vi.useRealTimers())

const openCategory = async (name: string) => {
  await open('fresh-production-department-selection')
  await tap(name)
}
/**
 * Opens the Baguette, whose current shift is Midday, and returns what its controller offers to the
 * page.
 */
const openItem = async () => {
  await openCategory('Bakery')
  await reads('Baguette')
  buttonWith('Baguette').click()
  await opened('fresh-production-item-production')
  return front<typeof FreshProductionItemProductionController>('fresh-production-item-production')
}
/**
 * Finds a button or label of a list by a part of its text. Elements inside a hidden parent are
 * skipped, because a screen in the background may contain the same words.
 */
const buttonWith = (words: string) =>
  [...document.querySelectorAll<HTMLElement>('.list > button, .list > label')]
    .filter((one) => !one.closest('[style*="display: none"]'))
    .find((one) => one.textContent!.includes(words))!
const last = () => backEnd.requests.at(-1)!
/** Makes the second request fail: the plan is loaded before an order is recorded, and again afterwards. */
function spoilSecond(fault: Parameters<typeof backEnd.spoilNext>[0], operation: string) {
  // A promise that is already fulfilled lets the first matching request pass and uses up its turn,
  // so the fault meets the second one.
  backEnd.spoilNext(Promise.resolve(), operation)
  backEnd.spoilNext(fault, operation)
}

test('each item shows what is planned, produced and remaining in its shift', async () => {
  await openCategory('Bakery')
  await reads(/Baguette.*Midday ?Planned ?10 ?Produced ?4 ?Remaining ?6/)
  // Early has ended, so the shift without times is taken. It shows no planned quantity, although
  // its record has one, and nothing remains.
  await reads(/Pie.*No Shift ?Planned ?- ?Produced ?4 ?Remaining ?0/)
  // The address ends with the day and the number of the category, here 98 for Bakery.
  expect(last().url).toMatch(/forecastplan\/daily\/100\/US\/12-19-2025\/98$/)
  await screens.back()
  await tap('Deli')
  await reads(/Coleslaw.*Planned ?- ?Produced ?- ?Remaining ?-/)
})

test('the filter applies to one category, and only after "SET FILTER"', async () => {
  await openCategory('Bakery')
  await reads('No Filter Set')
  buttonWith('No Filter Set').click()
  await opened('fresh-production-filter')
  // All areas are chosen at first, so this tap leaves Cakes alone and hides Bread.
  buttonWith('Cakes').click()
  await tap('SET FILTER')
  await reads('Custom Filter Set')
  expect(textInSight()).not.toContain('Baguette')

  buttonWith('Custom Filter Set').click()
  await opened('fresh-production-filter')
  // Now only Cakes is chosen, and the same tap takes it away. An empty choice is refused.
  buttonWith('Cakes').click()
  await tap('SET FILTER')
  expect(told()).toBe('Please select at least one area to be displayed.')
  // Going back drops the empty choice, so the stored filter still shows Cakes.
  await screens.back()
  await reads('Pie')
  expect(textInSight()).not.toContain('Baguette')

  await screens.back()
  await tap('Deli')
  // Deli still has no filter, because the choice was stored for Bakery alone.
  await reads(/No Filter Set.*Coleslaw/)

  await screens.back()
  // Removes Cakes, the one area that the filter shows. The list must not claim that there is
  // nothing to produce, since Bread is merely hidden.
  backEnd.store.freshAreas.splice(1, 1)
  await tap('Bakery')
  await reads('Custom Filter Set')
  expect(textInSight()).not.toContain('nothing to produce')
})

test('choosing every area one by one ticks "All Areas"', async () => {
  await openCategory('Bakery')
  await reads('No Filter Set')
  buttonWith('No Filter Set').click()
  await opened('fresh-production-filter')
  // Once all areas are chosen, only "All Areas" has a tick, and the single areas have none.
  const ticked = () =>
    ['All Areas', 'Bread', 'Cakes'].filter((name) => buttonWith(name).getAttribute('aria-checked') === 'true')
  // Each pair has the entry to tap and the ticks expected afterwards. The steps build on each
  // other: Bread alone, then both areas, then none, then all again.
  for (const [name, left] of [
    ['Bread', ['Bread']],
    ['Cakes', ['All Areas']],
    ['All Areas', []],
    ['All Areas', ['All Areas']],
  ] as const) {
    buttonWith(name).click()
    await vi.waitFor(() => expect(ticked()).toEqual(left))
  }
})

test('a recorded order shows in the list even if the plan fails to load again', async () => {
  const screen = await openItem()
  await reads(/Early ?10 ?4 ?Midday ?10 ?4 ?Total ?20 ?8/)
  screen.qty = '5'
  // The load before the order passes, and the one on the way back to the list fails.
  spoilSecond({ status: 500 }, '/98')
  await tap('PRODUCE ORDER')
  // `answer` returns the title of the dialog. The reply had a number for the scale, so the title
  // names the PLU and not the item.
  expect(await answer('OK')).toBe('Print 5 labels for PLU 321')
  await opened('fresh-production-item-selection')
  await vi.waitFor(() => expect(told()).toBe('Order Produced.\nFailed to load items.'))
  // The list couldn't be loaded again, so the 9 comes from the `freshItemProduced` event: 4 and
  // the 5 just ordered.
  await reads(/Baguette.*Midday ?Planned ?10 ?Produced ?9 ?Remaining ?1/)
  // The order carries the day as year, month, day, unlike the address of the plan.
  expect(JSON.parse(backEnd.requests.find(({ method }) => method === 'POST')!.body)).toMatchObject({
    orderQty: 5,
    planDate: '2025-12-19',
    shiftId: 2,
    prtrIpAddressId: settings.scalePrinters[0]!.macAddress,
  })
})

// An empty object counts as a reply that asks for no labels. A bare string says too little, so the
// labels are asked for by the item's name.
test.each([
  ['{}', undefined],
  ['"SUCCESS"', 'Print 5 labels for Baguette'],
])('the reply %s means that the whole order is recorded', async (body, labels) => {
  const screen = await openItem()
  screen.qty = '5'
  backEnd.spoilNext({ body }, 'order/')
  spoilSecond({ status: 500 }, '/98')
  await tap('PRODUCE ORDER')
  if (labels) expect(await answer('OK')).toBe(labels)
  await opened('fresh-production-item-selection')
  await reads(/Baguette.*Midday ?Planned ?10 ?Produced ?9/)
  expect(told()).toMatch('Order Produced.')
})

test('a quantity below 1 is refused, and a failed order keeps its quantity', async () => {
  const screen = await openItem()
  // Half a piece is refused here, whereas the breakout accepts it.
  screen.qty = '0.5'
  const before = backEnd.requests.length
  await tap('PRODUCE ORDER')
  expect(told()).toBe('Production Quantity must be greater than zero.')
  // The refusal comes before the plan is loaded again, so there is no request at all.
  expect(backEnd.requests).toHaveLength(before)
  screen.qty = '5'
  // A reply with an error in its body counts as a failure, just like a bad status.
  for (const fault of [{ status: 500 }, { body: '{"error":"no scale"}' }]) {
    // Without this, the message of the first round would satisfy the check of the second.
    toasts.length = 0
    backEnd.spoilNext(fault, 'order/')
    await tap('PRODUCE ORDER')
    await vi.waitFor(() => expect(told()).toBe('Failed to produce order.'))
  }
  expect(screen.qty).toBe('5')
  expect(screens.front!.state).toBe('fresh-production-item-production')
})

/**
 * Reads the Midday figure of the Baguette from the simulated store, so it tells what was recorded
 * whatever the screen shows.
 */
const produced = () => backEnd.store.freshAreas[0]!.sellUpcList[0]!.shiftList[1]!.todayActualProductionQty
/**
 * Orders for an item are the POST requests, while breakout quantities are sent with PUT.
 */
const posts = () => backEnd.requests.filter(({ method }) => method === 'POST')

test('an order whose reply was lost counts as recorded, and its labels must be printed', async () => {
  const screen = await openItem()
  screen.qty = '5'
  // The order is recorded, but its reply gets lost. The plan then says 9 instead of 4, which
  // proves the 5.
  backEnd.spoilNext('unheard', 'order/')
  await tap('PRODUCE ORDER')
  expect(await answer('OK')).toBe('Print 5 labels for Baguette')
  expect(told()).toBe('Order Produced.')
  await opened('fresh-production-item-selection')
  await reads(/Baguette.*Produced ?9/)
})

test('after a cancelled order, the next one first tells whether the former was recorded', async () => {
  const screen = await openItem()
  screen.qty = '5'
  // Holds the order back until `goOn` is called, so that it can be cancelled on its way.
  const goOn = backEnd.hold('order/')
  await tap('PRODUCE ORDER')
  await vi.waitFor(() => expect(posts()).toHaveLength(1))
  // The back key must not leave the screen while the order is on its way.
  expect(hardwareKey.isTaken()).toBe(true)
  expect(screens.front!.state).toBe('fresh-production-item-production')
  await tap('Cancel')
  await vi.waitFor(() =>
    expect(told()).toMatch(/^5 Baguette: this may have been recorded.*: Fresh Production$/),
  )
  // The back end records the order after all, although the associate has stopped waiting for it.
  goOn()
  await vi.waitFor(() => expect(produced()).toBe(9))
  await screens.back()

  await reads('Baguette')
  buttonWith('Baguette').click()
  await opened('fresh-production-item-production')
  const again = front<typeof FreshProductionItemProductionController>('fresh-production-item-production')
  again.qty = '5'
  // This time the plan is held, which is read before any order is sent.
  const tell = backEnd.hold('/98')
  await tap('PRODUCE ORDER')
  // The back key is taken during that reading too, not only once the order is sent.
  expect(hardwareKey.isTaken()).toBe(true)
  tell()
  // The labels of the first order come before the question, as its reply was never seen.
  expect(await answer('OK')).toBe('Print 5 labels for Baguette')
  await reads('Recorded already: 5. Record another 5?')
  await answer('No')
  await vi.waitFor(() => expect(again.qty).toBeUndefined())
  await reads(/Midday ?Planned ?10 ?Produced ?9/)
  // The second tap sent nothing, so the first order is still the only one.
  expect(posts()).toHaveLength(1)
  // The associate has answered the question, so it doesn't come again.
  again.qty = '2'
  await tap('PRODUCE ORDER')
  expect(await answer('OK')).toBe('Print 2 labels for PLU 321')
  // The 9 from before and the 2 just ordered make 11.
  expect(produced()).toBe(11)
})

test('an area without items or an item without shifts hides nothing else', async () => {
  // Null stands in for both lists, once for the items of an area and once for the shifts of an
  // item.
  const [bread, cakes] = backEnd.store.freshAreas
  Object.assign(bread!, { sellUpcList: null })
  Object.assign(cakes!.sellUpcList[0]!, { shiftList: null })
  await openCategory('Bakery')
  await reads(/Bread.*Cakes.*Pie.*Planned ?- ?Produced ?- ?Remaining ?-/)
})

/**
 * Opens the breakout and waits for its entry fields, so the plan is there before a test enters
 * quantities.
 */
const openBreakout = async () => {
  await openCategory('Bakery Breakout')
  await opened('fresh-production-item-list-production')
  await reads('Enter Qty')
  return front<typeof FreshProductionItemListProductionController>('fresh-production-item-list-production')
}
/**
 * Keeps the part of each address after "/breakout/", which has the store, the day, the product
 * and, at its end, the quantity. The order is that of sending.
 */
const updates = () =>
  backEnd.requests.filter(({ method }) => method === 'PUT').map(({ url }) => url.split('/breakout/')[1])

test('all breakout quantities above zero are recorded, one after another', async () => {
  const screen = await openBreakout()
  await tap('PRODUCE ORDERS')
  expect(told()).toBe("At least one item's quantity must be greater than zero.")
  // Zero is left out, while 0.5 is sent, because any quantity above zero counts here.
  Object.assign(screen.quantities, { 555: '3', 556: '0', 557: '0.5' })
  spoilSecond({ status: 500 }, '/12-19-2025')
  await tap('PRODUCE ORDERS')
  await vi.waitFor(() => expect(told()).toBe('Orders Produced.\nFailed to load items.'))
  expect(updates()).toEqual(['US/100/2025-12-19/555/6/3', 'US/100/2025-12-19/557/6/0.5'])
  // The second load failed, so the 5 is the figure that the controller wrote into the plan itself:
  // 2 before and 3 now.
  await reads(/Croissants.*Produced ?5 ?Remaining ?13/)
  expect(screen.quantities).toEqual({})
})

test('the screen stays open until all quantities are recorded, even if a reply is lost', async () => {
  const screen = await openBreakout()
  Object.assign(screen.quantities, { 554: '5', 555: '6', 556: '7' })
  // The promise below assigns its `resolve` to this variable at once, which TypeScript can't see,
  // hence the exclamation mark.
  let goOn!: () => void
  // The reply for Croissants gets lost, and the one for Cookies waits for `goOn`.
  backEnd.spoilNext('unheard', '/555/6/6')
  backEnd.spoilNext(new Promise<void>((resolve) => (goOn = resolve)), '/556/6/7')
  await tap('PRODUCE ORDERS')
  await reads('Producing Cookies')
  expect(hardwareKey.isTaken()).toBe(true)
  expect(screens.front!.state).toBe('fresh-production-item-list-production')
  goOn()
  await vi.waitFor(() => expect(told()).toBe('Orders Produced.'))
  await reads(
    /Bagels.*Produced ?5Remaining.*Croissants.*Produced ?8Remaining.*Cookies.*Produced ?11Remaining/,
  )
  // The lost reply didn't lead to a second request for the same product.
  expect(updates()).toHaveLength(3)
})

test('what is read before a tap is sent belongs to it: neither the back key nor the next associate ends it', async () => {
  // Presses the back key right after the tap, while the plan is still being read.
  const press = async (button: string) => {
    await tap(button)
    hardwareKey.keyPressed('back')
  }
  const order = await openItem()
  order.qty = '5'
  await handOverDuring('/98', () => press('PRODUCE ORDER'))
  // The order was recorded in spite of the back key and the handover: 4 and 5 make 9.
  expect(produced()).toBe(9)

  const breakout = await openBreakout()
  breakout.quantities[555] = '3'
  await handOverDuring('/12-19-2025', () => press('PRODUCE ORDERS'), { userId: 'another' })
  expect(updates()).toEqual(['US/100/2025-12-19/555/6/3'])
})

test('handing the device over waits until all quantities are recorded in the right store', async () => {
  const screen = await openBreakout()
  Object.assign(screen.quantities, { 554: '3', 555: '2' })
  const goOn = backEnd.hold('/554/6/3')
  await tap('PRODUCE ORDERS')
  await reads('Producing Bagels')
  // The change of user isn't awaited here, because it can't finish before `goOn` lets the first
  // quantity through.
  void user.updateUser({ userId: 'next', siteId: 200 })
  goOn()
  await vi.waitFor(() => expect(user.getUser().userid).toBe('next'))
  // Both addresses still have store 100, although the next associate belongs to 200.
  expect(updates()).toEqual(['US/100/2025-12-19/554/6/3', 'US/100/2025-12-19/555/6/2'])
})

test('after a failure nothing more is sent, and the quantities are kept', async () => {
  const screen = await openBreakout()
  Object.assign(screen.quantities, { 554: '1', 555: '2' })
  // The first product fails, so the second must not be sent, and neither entry may be cleared.
  backEnd.spoilNext({ status: 500 }, '/554/6/1')
  await tap('PRODUCE ORDERS')
  await vi.waitFor(() => expect(told()).toBe('Failed to produce order.'))
  expect(updates()).toHaveLength(1)
  expect(screen.quantities).toEqual({ 554: '1', 555: '2' })
})

test('going on to another task asks about the typed breakout quantities', async () => {
  const screen = await openBreakout()
  // Types into the first field, which belongs to product 554. The field gives a number, while the
  // tests that set quantities directly use strings.
  await enter('3')
  const leave = () => void $stateLoader.go('main-sales-floor-tool', {}, { startsTask: true })
  leave()
  await reads('Would you like to save your updates?')
  // The back key closes the question without an answer, which means staying here with the quantity
  // untouched.
  hardwareKey.keyPressed('back')
  await vi.waitFor(() => expect(document.querySelector('.dialog')).toBeNull())
  expect([screens.front!.state, screen.quantities]).toEqual([
    'fresh-production-item-list-production',
    { 554: 3 },
  ])
  // Nobody leaves with a quantity that was not recorded.
  backEnd.spoilNext({ status: 500 }, '/554/6/3')
  leave()
  expect(await answer('Yes')).toBe('Unsaved Changes')
  await vi.waitFor(() => expect(told()).toBe('Failed to produce order.'))
  expect(screens.front!.state).toBe('fresh-production-item-list-production')
  // The quantity is still there, so the question comes again. This time it is recorded, and the
  // screen may be left.
  leave()
  await answer('Yes')
  await opened('main-sales-floor-tool')
  expect(updates()).toEqual(['US/100/2025-12-19/554/6/3', 'US/100/2025-12-19/554/6/3'])

  await openBreakout()
  await enter('2')
  leave()
  await answer('No')
  await opened('main-sales-floor-tool')
  // The answer "No" leaves without recording the 2, so the count is still that of the two attempts
  // before.
  expect(updates()).toHaveLength(2)
})

test('after a cancelled run, the next one records each quantity only once', async () => {
  const screen = await openBreakout()
  Object.assign(screen.quantities, { 554: '5', 555: '6', 556: '7' })
  // Bagels are recorded, Croissants are held on their way, and Cookies haven't been sent when the
  // run is cancelled.
  const goOn = backEnd.hold('/555/6/6')
  await tap('PRODUCE ORDERS')
  await reads('Producing Croissants')
  await tap('Cancel')
  await vi.waitFor(() => expect(told()).toMatch(/^6 Croissants: this may have been recorded/))
  goOn()
  void screens.back()
  // The question is worded with more caution than usual, because the outcome for Croissants isn't
  // known.
  await reads('Your updates may not have been saved.')
  await answer('No')
  await opened('fresh-production-department-selection')
  const again = await openBreakout()
  Object.assign(again.quantities, { 555: '6', 556: '7' })
  await tap('PRODUCE ORDERS')
  await reads('Recorded already: 6. Record another 6?')
  // "No" drops only the Croissants. The run goes on with the Cookies.
  expect(await answer('No')).toBe('Croissants')
  await vi.waitFor(() => expect(told()).toBe('Orders Produced.'))
  // The last five characters are enough to tell product and quantity apart, such as "4/6/5" for 5
  // Bagels. Each product appears once over both runs.
  expect(updates().map((update) => update!.slice(-5))).toEqual(['4/6/5', '5/6/6', '6/6/7'])
})

test('on a personal device, only the side menu offers fresh production', async () => {
  // Both features are switched on, so the main screen leaves the entry out because of the device
  // and not for want of a feature.
  await enterStore({ device: 'personal', features: ['@UA-BYOD-SF-TOOL', '@UA-BYOD-FRESH-PROD'] })
  const offered = menus.getSalesFloorToolOptions(appConfig()!.features)
  expect(offered.map(({ name }) => name)).toContain('Fresh Production')
  await open('main-sales-floor-tool')
  expect(textInSight()).not.toContain('Fresh Production')
})

test('another app can open the planning, whose orders always go to the first scale', async () => {
  // The link names the state to open, just as another app would hand it over.
  followLink(
    {
      dataFromParentApp: {
        parentAppName: 'Planner',
        parentAppData: { navToState: 'fresh-production-planning-department-selection' },
      },
    },
    {} as LayoutInfo,
  )
  await opened('fresh-production-planning-department-selection')
  await vi.waitFor(() => expect(document.querySelector('h1')!.textContent).toBe('Fresh Production Planning'))
  await tap('Bakery')
  await reads('Baguette')
  buttonWith('Baguette').click()
  await opened('fresh-production-planning-item-production')
  await tap('Printer Setup')
  await opened('fresh-production-printer-setup')
  // Nothing has been chosen or stored yet, so the tap is refused and the screen stays.
  await tap('SET PRINTER SETUP')
  expect(told()).toBe('No scale printer selected.')
  const [first, second] = settings.scalePrinters.map(({ macAddress }) => macAddress)
  const printers = front<typeof FreshProductionPrinterSetupController>('fresh-production-printer-setup')
  const list = document.querySelector('select')!
  list.value = first!
  // Setting the value in code fires no event, so the page has to be told of the change.
  list.dispatchEvent(new Event('change'))
  expect(printers.selected).toBe(first)
  broadcast('scanned', second)
  // One more digit makes the address unknown. The scale scanned before stays selected.
  broadcast('scanned', `${second}0`)
  expect([printers.selected, told()]).toEqual([second, 'Could not find matching scale.'])
  await tap('SET PRINTER SETUP')
  await opened('fresh-production-planning-item-production')
  front<typeof FreshProductionItemProductionController>('fresh-production-planning-item-production').qty = '5'
  await tap('Update Plan')
  await reads('please print 5 # of labels for plu: 321')
  // The popup is still open, so the list hasn't loaded the plan again and the order is the last
  // request. It names the first scale, although the second was stored.
  expect(JSON.parse(last().body)).toMatchObject({ orderQty: 5, shiftId: 2, prtrIpAddressId: first })
  await answer('OK')
  await opened('fresh-production-planning-item-selection')
  await reads(/Baguette.*Produced ?9 ?Remaining ?1/)
})
