/*
 * Drives the real count screens against a simulated store: scans are broadcast, and the tests then
 * look at which screen is in front, with which parameters, and at the toasts, popups and cached
 * values. The screens, the user, the cache and the overlays are shared by all tests, so each one
 * starts from the main screen with history and messages cleared and a new store entered. The
 * screens for the work on a bin are replaced by empty ones, as only the way to them matters here.
 */
import { createApp, nextTick } from 'vue'
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { routerHelper } from '@/ORU_Mobile/blocks/router-helper'
import { appCache } from '@/ORU_Mobile/core/app-cache'
import { AppModule, textsOf } from '@/ORU_Mobile/core/app-module.constant'
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { broadcast } from '@/ORU_Mobile/core/events'
import { layers } from '@/ORU_Mobile/core/overlays/layers'
import type { Vm } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { addParts, useLanguage } from '@/ORU_Mobile/core/text'
import { LoggingServices } from '@/ORU_SOAPClient/services/logging.service.public'
import { toasts } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { simulatedBackEnd } from '../../../simulator/in-process'
import type { ActivitiesBinSearchListController } from './activities-bin-search-list.controller'
import type { ActivitiesDeptItemListController } from './activities-dept-item-list.controller'
import DeptItemListPage from './activities-dept-item-list.vue'
import type { ActivityFlowController } from './activities-flow.controller'
import './sales-floor-tool.module'

/** The screens of the work on a bin. */
const nextScreens = ['backroomToolMain', 'auditingMain', 'palletCountPallets'] as const

beforeAll(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {})
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // It is written 2 s later, when the page of these tests may be gone.
  vi.spyOn(LoggingServices, 'LogEvent').mockImplementation(() => {})
  // The tests compare English texts, so the language and the texts of this module must be loaded
  // before any screen opens.
  await useLanguage('en')
  await addParts(textsOf('activities'))
  // The parameters named in the url are those the tests expect to find on arrival; the page and
  // the controller do nothing.
  for (const state of nextScreens) {
    AppModule.states[state] = { module: 'later', controller: '', services: [] }
    const config = {
      url: `/${state}?sgln&sensitivityLevel&deptNbrs&allDepts`,
      page: {},
      controller: () => {},
    }
    routerHelper.configureStates([{ state, config }])
  }
})

/**
 * Replaced whenever a store is entered, so it has to be read at the time of use and not kept from
 * an earlier store.
 */
let backEnd: ReturnType<typeof simulatedBackEnd>

// The history is dropped after reaching the main screen, so that going back cannot lead into a
// previous test. The arrays are emptied in place because the app holds the same ones.
beforeEach(async () => {
  await screens.go('main-sales-floor-tool')
  screens.dropHistory()
  toasts.length = layers.length = 0
  enterStore({})
})

/**
 * Division 18 makes the store a club, and any country given makes it one abroad. The user object
 * is filled in place, since the app keeps using the one that getUser returns.
 */
function enterStore(changes: { division?: string; country?: string }) {
  backEnd = simulatedBackEnd(changes)
  appScope.isKorvoOrTallis = changes.division === '18' ? 'Tallis' : 'Korvo'
  appScope.international = !!changes.country
  Object.assign(user.getUser(), backEnd.user)
}

/**
 * Waits for the item list, because a scan is judged against it. The dept parameter decides which
 * items are listed.
 */
async function open(state: 'activities' | 'multi-sku-counts', dept = '92') {
  await screens.go(state, { dept })
  const { vm } = [...screens.alive].find(screens.isFront)!.screens[0]!
  const flow = vm as Vm<typeof ActivityFlowController>
  await vi.waitFor(() => expect(flow.items.answer).toBeDefined())
  return flow
}

/**
 * Items without a count record are in the store but on no count list.
 */
const items = () => backEnd.store.items.filter(({ count }) => count)
/**
 * Navigation is asynchronous, so this waits; parameters beyond the ones given are ignored.
 */
const opens = (state: string, params: object) =>
  vi.waitFor(() => expect(screens.front).toEqual({ state, params: expect.objectContaining(params) }))

describe('an item scanned on the sales floor', () => {
  test.each(['activities', 'multi-sku-counts'] as const)('%s: a listed one is counted', async (state) => {
    const [item] = items().filter(({ acctDeptNbr }) => acctDeptNbr === '92')
    const expected = { isItemCounted: 'false', alwaysSaveSalesFloorOnUpdate: 'true', isScanned: 'true' }
    // Both the UPC and the item number find the item. Either is passed on without leading zeros,
    // hence String(Number(code)).
    for (const code of [item!.upc, item!.itemNbr]) {
      await open(state)
      broadcast('scanned', code)
      await opens('edit-inventory', { upc: String(Number(code)), ...expected })
      await screens.back()
    }
  })

  test('another package of a listed one is counted with it', async () => {
    // An item whose prime number differs from its own is another package of the prime item, and it
    // is the prime item that is listed.
    const other = backEnd.store.items.find((item) => item.primeItemNbr !== item.itemNbr)!
    await open('activities', '13')
    broadcast('scanned', other.upc)
    await opens('edit-inventory', { upc: String(Number(other.upc)) })
  })

  test('any other shows, at once or after a question', async () => {
    const [milk] = backEnd.store.items.filter(({ acctDeptNbr }) => acctDeptNbr === '1')
    // This one belongs to the open department but has no count, which gives a different question
    // from an item of another department.
    const listless = backEnd.store.items.find(({ acctDeptNbr, count }) => acctDeptNbr === '92' && !count)!
    await open('activities')
    broadcast('scanned', milk!.upc)
    await opens('item-lookup', { upc: String(Number(milk!.upc)) })
    await screens.back()

    // The screen for several items asks before it leaves, while the plain one has just gone to the
    // item at once.
    await open('multi-sku-counts')
    for (const [upc, title] of [
      [milk!.upc, 'Different Department'],
      [listless.upc, 'No Counts'],
    ] as const) {
      broadcast('scanned', upc)
      await vi.waitFor(() => expect(layers.at(-1)?.props).toMatchObject({ title }))
      // Without this, the next round could be satisfied by the popup of the round before.
      layers.length = 0
    }
    // A code that no item has brings only a toast, and the screen stays.
    broadcast('scanned', '99')
    await vi.waitFor(() => expect(toasts.at(-1)?.message).toBe('Please scan a valid UPC/Item#'))
    expect(screens.front!.state).toBe('multi-sku-counts')
  })
})

test('several items at a time are handed to the screen that counts them', async () => {
  const flow = await open('multi-sku-counts')
  expect(appCache().get('countsList')).toHaveLength(flow.items.answer!.length)
  // The cached entry names the item by its own number as primeItemNbr and carries the quantity
  // counted so far, from which the next screen goes on.
  expect(appCache().get('countsList')[1]).toEqual({
    upc: flow.items.answer![1]!.itemInfo.upc,
    primeItemNbr: flow.items.answer![1]!.itemInfo.itemNbr,
    countedQty: 5,
    hasCountStarted: true,
  })
  // An item already started opens with its 5 and marked as counted, unlike a scanned one, which
  // opens with isItemCounted false.
  flow.openItem(flow.started[0]!)
  await opens('edit-inventory', { isItemCounted: 'true', countedQty: '5', deptNbr: '92' })
})

test('without bins: a list that could not be had anew stays, but is not taken for the new one', async () => {
  await screens.go('activities-dept-item-list', { dept: '92' })
  const { vm } = [...screens.alive].find(screens.isFront)!.screens[0]!
  const list = vm as Vm<typeof ActivitiesDeptItemListController>
  await vi.waitFor(() => expect(list.items.answer).toBeDefined())
  const page = document.createElement('div')
  // The page is mounted by hand on the model of the screen in front, so what the controller does
  // shows up in this detached element.
  createApp(DeptItemListPage, { vm }).mount(page)
  expect(page.querySelector('.try-again')).toBeNull()

  // Only the next reply is spoiled. The call to ask resolves in spite of the failure, and the page
  // needs one more tick to show it.
  backEnd.spoilNext({ status: 500 })
  await list.items.ask()
  await nextTick()
  expect(toasts.at(-1)?.message).toMatch(/^An error occurred/)
  // The old items are still there, together with the button that tells they are not fresh.
  expect(page.textContent).toContain('Not Counted')
  // The second attempt gets a normal reply, and with it the button disappears.
  page.querySelector<HTMLElement>('.try-again')!.click()
  await vi.waitFor(() => expect(page.querySelector('.try-again')).toBeNull())
})

test('what is done is passed on the way in', async () => {
  // Every item is counted on the sales floor, but one with backroom stock still lacks its backroom
  // quantity. The floor is therefore done and the backroom is not, which makes the backroom the
  // tab to open on.
  for (const item of items()) item.count = { salesFloorQty: 1, backroomQty: item.backroomQty ? undefined : 0 }
  const flow = await open('activities')
  await vi.waitFor(() => expect(flow.bins.answer?.length).toBeGreaterThan(0))
  expect(flow.tab).toBe('backroom')
  // The bins change behind the screen's back; leaving and returning makes it ask again and move on
  // to the summary.
  for (const bin of backEnd.store.bins) bin.isAudited = true
  await screens.go('item-lookup', { upc: '1' })
  await screens.back()
  await vi.waitFor(() => expect(flow.tab).toBe('summary'))
  // Completing is not waited for by the caller, so the test watches the simulated store for the
  // department.
  flow.complete()
  await vi.waitFor(() => expect(backEnd.store.completedCounts).toContain('92'))
})

// Each row names the kind of store, the changes that make it so, the screen that its bins open and
// the parameters that screen must get besides the sgln.
describe.each([
  ['a store', {}, 'backroomToolMain', { sensitivityLevel: '0' }],
  ['a store abroad', { country: 'MX' }, 'auditingMain', {}],
  ['a club', { division: '18' }, 'palletCountPallets', { deptNbrs: '92', allDepts: 'false' }],
])('a bin of %s', (_, changes, state, params) => {
  test('opens when its label is scanned, and when it was searched', async () => {
    enterStore(changes)
    const { bins, sections } = backEnd.store
    const isClub = 'division' in changes
    // A club is scanned by section and a store by bin, so the label comes from a different list in
    // each.
    const [label, sgln] = isClub ? [sections[0]!.id, sections[0]!.sgln] : [bins[0]!.barcode, bins[0]!.sgln]
    const flow = await open('activities')
    flow.show('backroom')
    await vi.waitFor(() => expect(flow.bins.answer).toBeDefined())
    // The next screen finds the chosen bin in the cache under binObject, not only by its sgln in
    // the parameters. Going back afterwards leaves the count screen in front for the next scan.
    const isOpened = async () => {
      await opens(state, { sgln, ...params })
      const bin = isClub ? 'A92-1' : '001/001/001'
      expect(appCache().get('binObject')).toMatchObject({ bin, sgln })
      await screens.back()
      await nextTick()
    }
    // A label of the wrong form is refused at once, without asking the back end, so the toast is
    // there with no waiting.
    broadcast('scanned', isClub ? 'B1' : '4711')
    expect(toasts.at(-1)?.message).toMatch(/ is not a valid bin/)
    // This one has an acceptable form for its kind of store but belongs to no bin. That takes a
    // lookup, hence the wait.
    const unknown = isClub ? '4711' : 'X4711'
    broadcast('scanned', unknown)
    await vi.waitFor(() => expect(toasts.at(-1)?.message).toBe(`${unknown} Unable to find bin`))
    broadcast('scanned', label)
    await isOpened()

    await screens.go('activities-bin-search', { binSearchStr: isClub ? label : '1/1' })
    const { vm } = [...screens.alive].find(screens.isFront)!.screens[0]!
    const search = vm as Vm<typeof ActivitiesBinSearchListController>
    // In the store, 1/1 is only the beginning of a bin's name and matches four; the club's full
    // label matches one.
    await vi.waitFor(() => expect(search.bins.answer).toHaveLength(isClub ? 1 : 4))
    // Scanned on the search screen, the bin travels back to the count screen first, which then
    // opens it just as if it had been scanned there.
    broadcast('scanned', label)
    await isOpened()
  })
})
