/*
 * Plays the count screens against a simulated back end: the tests open a screen, scan, tap or
 * type, and check the next screen, the visible text or the stored data. They prepare their case by
 * changing backEnd.store or by spoiling a coming request. Requests run in the background, so
 * checks that depend on an answer wait for it with vi.waitFor, opened or reads.
 */
import { nextTick } from 'vue'
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { broadcast } from '@/core/events'
import { toasts } from '@/core/overlays/toastr'
import type { PlaceName } from '@/core/screens/place'
import { screens } from '@/core/screens/screens'
import { $userSettings } from '@/core/user-settings'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { checkDigitOf } from '@/shared/items/typed-number'
import {
  addScreen,
  answer,
  backEnd,
  choose,
  enterStore,
  front,
  open,
  opened,
  reads,
  tap,
  textInSight,
  told,
} from '@/tests/test-kit'
import type { ActivitiesBinSearchListController } from './activities-bin-search-list.controller'
import type { ActivitiesDeptItemListController } from './activities-dept-item-list.controller'
import type { ActivityFlowController } from './activities-flow.controller'
import type { EditInventoryController } from './edit-inventory.controller'

/** The screens that open for a bin. */
const nextScreens = ['backroomToolMain', 'auditingMain', 'palletCountPallets'] as const

// Registers plain targets for the screens a bin leads to. Their addresses name the parameters that
// the bin tests compare.
beforeAll(() => {
  for (const state of nextScreens) {
    addScreen(state, { url: `/${state}?sgln&sensitivityLevel&deptNbrs&allDepts` })
  }
})

beforeEach(() => enterStore())

async function openDept(state: 'activities' | 'multi-sku-counts', dept = '92') {
  const flow = await open<typeof ActivityFlowController>(state, { dept })
  // The lists derived from the answer are filled only from here on. A test whose first request
  // must fail calls open itself, because this wait needs an answer.
  await vi.waitFor(() => expect(flow.items.answer).toBeDefined())
  return flow
}

async function typeInSearch(term: string) {
  await tap('Search')
  const { searchBar } = $kvSearchBar.getSearchBarInfo()
  searchBar!.change(term)
  searchBar!.submit()
}

/**
 * A function, so that it sees the store as it is at the time of the call.
 */
const items = () => backEnd.store.items.filter(({ count }) => count)

// The item starts with 5 pending units. Typing its number, with or without the check digit, shows
// 5; scanning it adds one and shows 6.
test('a scanned item counts as one unit, a typed one only opens', async () => {
  const [item] = items().filter(({ acctDeptNbr }) => acctDeptNbr === '92')
  item!.pendingSalesFloorCountQty = 5
  await openDept('activities')
  for (const [find, quantity] of [
    [() => typeInSearch(item!.upc), 5],
    [() => typeInSearch(`${item!.upc}${checkDigitOf(item!.upc)}`), 5],
    [async () => broadcast('scanned', item!.upc), 6],
  ] as const) {
    await find()
    await opened('edit-inventory')
    const screen = front<typeof EditInventoryController>('edit-inventory')
    await vi.waitFor(() => expect(screen.count?.salesFloorQty).toBe(quantity))
    // Not awaited: after the scan, leaving raises a question that has to be answered before the
    // screen closes.
    void screens.back()
    if (quantity === 6) await answer('No')
    await opened('activities')
  }
})

describe('an item scanned on the sales floor', () => {
  test.each(['activities', 'multi-sku-counts'] as const)('%s: is counted if it is listed', async (state) => {
    const [item, , other] = items().filter(({ acctDeptNbr }) => acctDeptNbr === '92')
    const expected = { isItemCounted: 'false', alwaysSaveSalesFloorOnUpdate: 'true' }
    // Covers both numbers that identify an item, the UPC and the item number. The next screen gets
    // them without leading zeros: '07013010515' would become '7013010515'.
    for (const code of [item!.upc, other!.itemNbr]) {
      await openDept(state)
      broadcast('scanned', code)
      await opened('edit-inventory', { upc: String(Number(code)), ...expected })
      const screen = front<typeof EditInventoryController>('edit-inventory')
      await vi.waitFor(() => expect(screen.count?.isScanned).toBe(true))
      await screens.back()
    }
  })

  test('is counted even if the list failed to load before', async () => {
    const [item] = items().filter(({ acctDeptNbr }) => acctDeptNbr === '92')
    for (const state of ['activities', 'multi-sku-counts', 'activities-dept-item-list'] as const) {
      // Fails the first list, so that the scan itself has to ask for it again before it can tell
      // whether the item is listed.
      backEnd.spoilNext({ status: 500 }, 'getDeptCountDetails')
      await open(state, { dept: '92' })
      await reads('Try Again')
      broadcast('scanned', item!.upc)
      await opened('edit-inventory')
      await screens.go('landingPage', {}, { unasked: true })
    }
  })

  test('is counted if another package of it is listed', async () => {
    // Picks an item whose prime item is another one, so its own number differs from the prime
    // number.
    const other = backEnd.store.items.find((item) => item.primeItemNbr !== item.itemNbr)!
    await openDept('activities', '13')
    broadcast('scanned', other.upc)
    await opened('edit-inventory', { upc: String(Number(other.upc)) })
  })

  test('shows its information if it is not listed, at once or after a question', async () => {
    const [milk] = backEnd.store.items.filter(({ acctDeptNbr }) => acctDeptNbr === '1')
    const listless = backEnd.store.items.find(({ acctDeptNbr, count }) => acctDeptNbr === '92' && !count)!
    await openDept('activities')
    broadcast('scanned', milk!.upc)
    await opened('item-lookup', { upc: String(Number(milk!.upc)) })
    await screens.back()

    await openDept('multi-sku-counts')
    // The multi-item screen asks first, and the title of its question gives the reason: milk is in
    // department 1, the other item is in 92 but has no count.
    for (const [upc, title] of [
      [milk!.upc, 'Different Department'],
      [listless.upc, 'No Counts'],
    ] as const) {
      broadcast('scanned', upc)
      expect(await answer('Cancel')).toBe(title)
    }
    broadcast('scanned', '99')
    await vi.waitFor(() => expect(told()).toBe('Please scan a valid UPC/Item#'))
    expect(screens.front!.state).toBe('multi-sku-counts')
  })
})

test('a number that is too long for an item is not looked up', async () => {
  await openDept('activities')
  // All digits, so the scan handler accepts it, and the length is what stops it. The refusal needs
  // no request, hence no waiting before the check.
  broadcast('scanned', '0245261231000123456')
  expect(told()).toBe('Please scan a valid UPC/Item#')
  expect(backEnd.sent('getOruItemInfoForUPC')).toEqual([])
})

test('a section of a club is listed until its pallets are counted', async () => {
  await enterStore({ division: '18' })
  const { pallets, sections } = backEnd.store
  const flow = await openDept('activities')
  flow.show('backroom')
  const listed = () => flow.bins.answer?.map(({ sgln }) => sgln)
  const { sectionId } = pallets.find(({ id }) => id === '860001')!
  const { sgln } = sections.find(({ id }) => id === sectionId)!
  await vi.waitFor(() => expect(listed()).toContain(sgln))
  // Audits each pallet of this one section and leaves the state of the others as it was.
  for (const pallet of pallets) pallet.isAudited ||= pallet.sectionId === sectionId
  // Asks directly, because show would keep the bins it already has.
  await flow.bins.ask()
  expect(listed()).not.toContain(sgln)
})

test('the list for counting several items is passed to the count screen', async () => {
  const flow = await openDept('multi-sku-counts')
  expect(appCache().get('countsList')).toHaveLength(flow.items.answer!.length)
  // The count screen gets a reduced entry for an item, at the same index as in the list. This one
  // has 5 counted units.
  expect(appCache().get<unknown[]>('countsList')![1]).toEqual({
    upc: flow.items.answer![1]!.itemInfo.upc,
    primeItemNbr: flow.items.answer![1]!.itemInfo.itemNbr,
    countedQty: 5,
    hasCountStarted: true,
  })
  flow.openItem(flow.started[0]!)
  await opened('edit-inventory', { isItemCounted: 'true', countedQty: '5', deptNbr: '92' })
})

test('without bins: a list that can’t be refreshed stays, marked as out of date', async () => {
  const list = await open<typeof ActivitiesDeptItemListController>('activities-dept-item-list', {
    dept: '92',
  })
  await vi.waitFor(() => expect(list.items.answer).toBeDefined())
  expect(textInSight()).not.toContain('Try Again')

  // No operation is named, so the failure isn't tied to one. The earlier answer remains, and the
  // screen marks it as old instead of showing a toast.
  backEnd.spoilNext({ status: 500 })
  await list.items.ask()
  await nextTick()
  expect(told()).toBeUndefined()
  expect(textInSight()).toMatch(/This list is out of date.*Try Again.*Not Counted/)
  await tap('Try Again')
  await vi.waitFor(() => expect(textInSight()).not.toContain('Try Again'))
})

test('a counted item can be reset for a recount, unless the store refuses', async () => {
  const tissues = items().find(({ upc }) => upc === '07013010515')!
  tissues.count = { salesFloorQty: 25, backroomQty: 0 }
  const flow = await openDept('activities', '13')
  flow.show('summary')
  const recount = async () => {
    await tap('More')
    await tap('Recount Sales Floor')
  }
  // Only the first recount fails, and the count of 25 must survive it. The second clears the sales
  // floor but leaves the backroom at 0.
  backEnd.spoilNext({ status: 500 }, 'recountItem')
  await recount()
  await reads('error occurred while resetting the counts')
  expect(textInSight()).toContain('SF: 25')
  await recount()
  await reads(/Facial Tissues.*SF: Incomplete.*BR: 0/)
})

// Goes through three failures in turn: the departments, the items and the completion. Each must
// show its own message and leave the true state visible.
test('a failed request never shows as an empty list or a completed department', async () => {
  backEnd.store.items.find(({ upc }) => upc === '07013010515')!.count = { salesFloorQty: 25, backroomQty: 0 }
  backEnd.spoilNext({ status: 500 }, 'getDeptCountSummary')
  await open('sales-floor-tool.activities-dept-list')
  await reads('error occurred while getting the list of departments')
  await tap('Try Again')
  await reads('13 Paper Goods')

  backEnd.spoilNext({ status: 500 }, 'getDeptCountDetails')
  const flow = await open<typeof ActivityFlowController>('activities', { dept: '13' })
  await reads('error occurred while getting the list of sales floor items')
  expect(textInSight()).not.toContain('There are no items')
  await tap('Try Again')
  await reads('Toilet Paper')

  flow.show('summary')
  backEnd.spoilNext({ status: 500 }, 'completeCountsByDept')
  await tap('Complete')
  await reads('error occurred while trying to complete the counts')
  expect(screens.front!.state).toBe('activities')
  await screens.back()
  await reads('13 Paper Goods')
  expect(textInSight()).not.toMatch(/13 Paper Goods\s*Completed/)
})

test('if counts can’t be opened on demand, the next screen shows why', async () => {
  for (const [isOnline, reason] of [
    [true, 'error has occurred while downloading Counts on Demand'],
    [false, 'No connection'],
  ] as const) {
    await open('counts-on-demand-dept-list')
    await choose('3 Produce')
    // Both rounds get a 500; only the faked connection state decides which reason is shown.
    const connection = vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isOnline)
    backEnd.spoilNext({ status: 500 }, 'oruExceptionsOnDemand')
    await tap('Add')
    await opened('landingPage')
    await reads(reason)
    connection.mockRestore()
  }
})

test('tabs where everything is done are skipped', async () => {
  // Finishes the sales floor of these items. The backroom count stays open where there is backroom
  // stock and is 0 elsewhere.
  for (const item of items()) item.count = { salesFloorQty: 1, backroomQty: item.backroomQty ? undefined : 0 }
  const flow = await openDept('activities')
  await vi.waitFor(() => expect(flow.bins.answer?.length).toBeGreaterThan(0))
  expect(flow.tab).toBe('backroom')
  for (const bin of backEnd.store.bins) bin.isAudited = true
  // Leaving and coming back makes the controller reload both lists. Now that the bins are audited,
  // the summary is next.
  await screens.go('item-lookup', { upc: '1' })
  await screens.back()
  await vi.waitFor(() => expect(flow.tab).toBe('summary'))
  flow.complete()
  await vi.waitFor(() => expect(backEnd.store.completedCounts).toContain('92'))
})

test('the outcome of a count stays visible when the list can’t be refreshed', async () => {
  const flow = await openDept('multi-sku-counts', '13')
  flow.openItem(flow.notStarted[0]!)
  await opened('edit-inventory')
  const screen = front<typeof EditInventoryController>('edit-inventory')
  await vi.waitFor(() => expect(screen.count?.locations).toBeDefined())
  screen.count!.locations!.backroom = []
  screen.count!.salesFloorQty = 3
  // Spoils the reload that follows the return to the list, not the update itself.
  backEnd.spoilNext({ status: 500 }, 'getDeptCountDetails')
  await tap('Update')
  await reads('This list is out of date')
  expect(told()).toBe('Count update sent for manager approval.')
})

test('the hint for the next tab does not replace the outcome of a count', async () => {
  const last = items().find(({ upc }) => upc === '07013010515')!
  // Leaves one item to count, so its update finishes the sales floor and the screen moves on to
  // the backroom by itself.
  for (const item of items()) if (item !== last) item.count = { salesFloorQty: 1 }
  // Clears the mark that the hint has been shown, or it would not be due at all.
  $userSettings.set('BackroomInstructionsShown', undefined)
  const flow = await openDept('activities', '13')
  flow.openItem(flow.toCountOnSalesFloor[0]!)
  await opened('edit-inventory')
  const screen = front<typeof EditInventoryController>('edit-inventory')
  await vi.waitFor(() => expect(screen.count?.locations).toBeDefined())
  screen.count!.salesFloorQty = 3
  await tap('Update')
  await vi.waitFor(() => expect(flow.bins.answer?.length).toBeGreaterThan(0))
  await nextTick()
  expect(told()).toBe('Count update sent for manager approval.')
  // Removes the outcome of the count. The hint that was held back must still be due, and appears
  // on the next visit to the tab.
  toasts.length = 0
  await flow.show('backroom')
  expect(told()).toMatch(/^These bins need to be audited/)
})

// Two empty lists take the screen from the sales floor past the backroom to the summary.
test('a department without items and bins says so', async () => {
  for (const item of items()) item.count = undefined
  for (const bin of backEnd.store.bins) bin.isAudited = true
  const flow = await openDept('activities', '13')
  await vi.waitFor(() => expect(flow.tab).toBe('summary'))
  await reads('There are no items to be counted for this department')
})

// The columns are a name, the changes to the store, the screen that opens, and the parameters it
// must get besides the sgln.
describe.each<[string, Record<string, string>, PlaceName, object]>([
  ['a store', {}, 'backroomToolMain', { sensitivityLevel: '0' }],
  ['a store abroad', { country: 'MX' }, 'auditingMain', {}],
  ['a club', { division: '18' }, 'palletCountPallets', { deptNbrs: '92', allDepts: 'false' }],
])('a bin of %s', (_, changes, state, params) => {
  test('opens when its label is scanned, also from the list of found bins', async () => {
    await enterStore(changes)
    const { bins, sections } = backEnd.store
    const isClub = 'division' in changes
    const [label, sgln] = isClub ? [sections[0]!.id, sections[0]!.sgln] : [bins[0]!.barcode, bins[0]!.sgln]
    const flow = await openDept('activities')
    flow.show('backroom')
    await vi.waitFor(() => expect(flow.bins.answer).toBeDefined())
    const isOpened = async () => {
      await opened(state, { sgln, ...params })
      const bin = isClub ? 'A92-1' : '001/001/001'
      expect(appCache().get('binObject')).toMatchObject({ bin, sgln })
      await screens.back()
      await nextTick()
    }
    // In a store 4711 is no bin label, while in a club it is a label without a bin. The first case
    // is refused at once; the second needs a lookup, so its message is awaited.
    broadcast('scanned', isClub ? 'B1' : '4711')
    expect(told()).toMatch(/ is not a valid bin/)
    const unknown = isClub ? '4711' : 'X4711'
    broadcast('scanned', unknown)
    await vi.waitFor(() => expect(told()).toBe(`${unknown} Unable to find bin`))
    broadcast('scanned', label)
    await isOpened()

    // In the club 'a92-1' finds one section despite the lower case; in a store '1/1' finds 4 bins.
    const search = await open<typeof ActivitiesBinSearchListController>('activities-bin-search', {
      binSearchStr: isClub ? 'a92-1' : '1/1',
    })
    await vi.waitFor(() => expect(search.totalBinList).toHaveLength(isClub ? 1 : 4))
    // On the search screen, a scan first goes back to the counts, which then open the bin.
    broadcast('scanned', label)
    await isOpened()
  })
})
