/*
 * Drives the real edit-inventory screen against a simulated back end and checks what the store
 * received, what the associate was told and which screen ended up in front. Each test starts from
 * enterStore, which rebuilds the store, the user and the screen stack. A test then opens an item,
 * sets a quantity on the screen's count, and updates or leaves. Moves that raise a question are
 * left un-awaited until answerWith has pressed a button, because they do not settle before that.
 */
import { nextTick } from 'vue'
import { beforeAll, beforeEach, describe, expect, test, vi } from 'vitest'
import { appCache, forgetStore } from '@/ORU_Mobile/core/app-cache'
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { bus } from '@/ORU_Mobile/core/bus'
import { broadcast, on } from '@/ORU_Mobile/core/events'
import { layers } from '@/ORU_Mobile/core/overlays/layers'
import type { Vm } from '@/ORU_Mobile/core/screens/screen'
import type { PlaceName } from '@/ORU_Mobile/core/screens/place'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { addParts, useLanguage } from '@/ORU_Mobile/core/text'
import { textsOf } from '@/ORU_Mobile/core/app-module.constant'
import { cancelPendingServiceCalls } from '@/ORU_Mobile/services/custom-loading.service'
import { toasts } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { simulatedBackEnd } from '../../../simulator/in-process'
import type { EditInventoryController } from './edit-inventory.controller'
import './sales-floor-tool.module'

/** No bins: 25 on the sales floor. */
const tissues = '07013010515'
const napkins = '07013010789'
/** In a bin that is not capped. */
const toiletPaper = '07013010241'

// The tests compare toasts, titles and button labels with English wording, so the texts must be
// loaded before any of them runs.
beforeAll(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {})
  await useLanguage('en')
  await addParts(textsOf('edit-inventory'))
})

let backEnd: ReturnType<typeof simulatedBackEnd>

/**
 * Options not named in the signature's defaults go to the simulated back end as they are. Division
 * "18" makes the app a club (Tallis), and a country makes it international; without either it is a
 * domestic Korvo store.
 */
async function enterStore({
  features = [],
  ...changes
}: {
  division?: string
  country?: string
  features?: string[]
}) {
  // The cache is emptied first, or the features added next would be lost with it.
  forgetStore()
  appCache().add('AppConfig', { features: features.map((configName) => ({ configName })) })
  backEnd = simulatedBackEnd(changes)
  appScope.isBYOD = false
  appScope.isKorvoOrTallis = changes.division === '18' ? 'Tallis' : 'Korvo'
  appScope.international = !!changes.country
  Object.assign(user.getUser(), backEnd.user)
  // Going unasked leaves whatever screen the former test had open, without its question about
  // unsaved changes.
  await screens.go('main-sales-floor-tool', {}, { unasked: true })
  screens.dropHistory()
  // Emptied last, so that told and answerWith cannot pick up a toast or dialog from the former
  // test or from the move just made.
  toasts.length = layers.length = 0
}

beforeEach(() => enterStore({}))

/**
 * Returns only once the item's locations are known, because what an update does depends on the
 * bins. A test about the time before that has to enter the screen by itself.
 */
async function open(upc: string, params: object = {}, state: PlaceName = 'edit-inventory') {
  await screens.go(state, { upc, ...params })
  const { vm } = [...screens.alive].find(screens.isFront)!.screens[0]!
  const shown = vm as Vm<typeof EditInventoryController>
  await vi.waitFor(() => expect(shown.count?.locations).toBeDefined())
  return shown
}

const inFront = (state: string) => vi.waitFor(() => expect(screens.front!.state).toBe(state))
const told = () => toasts.at(-1)?.message

/** The counts as the store received them: what stands behind the user's store. */
const received = () =>
  backEnd.requests
    .filter(({ url }) => url.endsWith('/workCountException'))
    .map(({ body }) => body.replace(/^.*<\/ns:input>|<\/ns:workCountException>.*$/g, '').replace(/ns:/g, ''))

/**
 * Waits for the topmost dialog, presses the button with the given label and returns the title, so
 * that the caller can check which question it was. The wait retries until a dialog is there and
 * fails with "no question" when none comes.
 */
async function answerWith(button: string) {
  const dialog = await vi.waitFor(() => layers.at(-1) ?? expect.fail('no question'))
  const { buttons, title } = dialog.props as {
    title: string
    buttons: { text: string; onTap: (event: Event) => void }[]
  }
  // The event is cancelable so that a handler calling preventDefault has an effect, as it would on
  // a real tap.
  buttons.find(({ text }) => text === button)!.onTap(new Event('click', { cancelable: true }))
  return title
}

test('a count is taken at once where the store counts by item, and the item’s screens hear of it', async () => {
  await enterStore({ features: ['@UA-COUNT-AT-ITEMLEVEL'] })
  const heard: unknown[] = []
  const ends = [
    on('totalOHQtyUpdated', (...values) => heard.push(values)),
    on('salesFloorQtyUpdated', (quantity, approved) => heard.push([quantity, approved])),
  ]
  // The wildcard also catches topics the test does not expect, so an extra message would break the
  // comparison below.
  bus.on('*', (topic) => heard.push(topic))
  const screen = await open(tissues)
  // A string, as a typed quantity would be; it reaches the listeners unchanged as "22".
  screen.count!.salesFloorQty = '22'
  screen.update()
  // The second update stands for a double tap: the request list below must still hold a single
  // count.
  screen.update()
  await inFront('main-sales-floor-tool')
  await vi.waitFor(() => expect(told()).toBe('Count submitted and auto approved.'))
  expect(received()).toEqual([
    '<item><itemNbr>501300226</itemNbr></item><salesFloorQty>22</salesFloorQty><createOnlySFCountRecord>false</createOnlySFCountRecord><configName>COUNT_AUTOAPPROVE</configName>',
  ])
  expect(heard).toEqual(['EDIT_EXIT_NO_CHANGE', ['22', 0, '501300226'], ['22', true], 'ON_HAND_EDIT_SYSTEM'])
  // The listeners are taken off again, since events and bus are shared by the tests of this file.
  ends.forEach((end) => end())
  bus.all.clear()
})

describe('a count that the store does not take', () => {
  test('is told, stays, and can be sent again or left', async () => {
    backEnd.store.completedCounts.push('13')
    const screen = await open(tissues)
    screen.count!.salesFloorQty = 22
    screen.update()
    await vi.waitFor(() => expect(told()).toMatch(/^Dept 13 is already completed/))
    // Answering "Yes" sends the count once more. It is refused again, so the move back resolves to
    // false and the quantity stays. With the first update and the one after the department is
    // reopened, that makes the three requests expected at the end.
    const leaving = screens.back()
    expect(await answerWith('Yes')).toBe('Unsaved Changes')
    expect(await leaving).toBe(false)
    expect(screen.count!.salesFloorQty).toBe(22)

    backEnd.store.completedCounts = []
    screen.update()
    await inFront('main-sales-floor-tool')
    expect(received()).toHaveLength(3)
  })

  test('stays when the associate gives up waiting, can be sent again, and is not left unasked', async () => {
    const screen = await open(tissues)
    screen.count!.salesFloorQty = 22
    // The store receives this request but gives no answer, which leaves the update pending until
    // it is cancelled.
    backEnd.spoilNext('silence')
    screen.update()
    await vi.waitFor(() => expect(received()).toHaveLength(1))
    // While the count is under way the screen cannot be left, and no question is put.
    expect(await screens.back()).toBe(false)
    cancelPendingServiceCalls(true)
    await vi.waitFor(() => expect(screen.count!.isUnconfirmed).toBe(true))
    // Giving up is the associate's own doing, so no failure is told; the count is only marked as
    // unconfirmed.
    expect(told()).toBeUndefined()

    const leaving = screens.go('item-lookup', { upc: napkins })
    expect(await answerWith('Yes')).toBe('Unsaved Changes')
    expect(await leaving).toBe(true)
    expect(received()).toHaveLength(2)
    await vi.waitFor(() => expect(told()).toBe('Count update sent for manager approval.'))
  })
})

test('whoever leaves before the bins of the item are known is asked nevertheless', async () => {
  // Enters without open, which would wait for the bins.
  await screens.go('edit-inventory', { upc: tissues })
  const screen = [...screens.alive].find(screens.isFront)!.screens[0]!.vm as Vm<
    typeof EditInventoryController
  >
  // Yields by microtasks only, so the loop ends as soon as the count exists and before the bins
  // have come, as the next line verifies.
  while (!screen.count) await Promise.resolve()
  expect(screen.count.locations).toBeUndefined()
  screen.count.salesFloorQty = 22
  const leaving = screens.back()
  expect(await answerWith('No')).toBe('Unsaved Changes')
  expect(await leaving).toBe(true)
})

test('a count is handed in once, however long the next screen takes to load', async () => {
  const screen = await open(tissues)
  screen.count!.salesFloorQty = 22
  // A load that never settles holds the move open after the count was handed in, so that update
  // can be called on a screen that is already being left.
  const load = vi.fn(() => new Promise(() => {}))
  void screens.go('item-lookup', { upc: napkins }, { load })
  await answerWith('Yes')
  await vi.waitFor(() => expect(load).toHaveBeenCalled())
  screen.update()
  await inFront('main-sales-floor-tool')
  expect(received()).toHaveLength(1)
})

test('the next item does not take the place of a count that waits for its bins', async () => {
  // The count is entered from the department's list, so that a scan means the next item rather
  // than a lookup.
  await screens.go('multi-sku-counts', { dept: '13' })
  const screen = await open(toiletPaper, { alwaysSaveSalesFloorOnUpdate: true })
  screen.count!.salesFloorQty = 12
  broadcast('scanned', tissues)
  await vi.waitFor(() => expect(told()).toMatch(/^You have uncapped bins/))
  expect(screen.count!.salesFloorQty).toBe(12)
})

test('nothing is set to zero unasked while it is on feature, and one question is enough', async () => {
  backEnd.store.items.find(({ upc }) => upc === tissues)!.isOnFeature = true
  const screen = await open(tissues)
  screen.count!.salesFloorQty = 0
  screen.update()
  expect(await answerWith('Cancel')).toBe('On Feature')
  expect(received()).toEqual([])
  // Lets the cancelled update finish first; one called while it still runs might be taken for a
  // double tap.
  await new Promise((resolve) => setTimeout(resolve))
  // No answer is given this time: the screen is left and the zero is sent, which shows that the
  // question is not put twice.
  screen.update()
  await inFront('main-sales-floor-tool')
  expect(received()).toHaveLength(1)
})

describe('a club hands a count in by leaving the screen', () => {
  // Runs after the outer beforeEach, so the domestic store set up there is replaced by a club.
  beforeEach(() => enterStore({ division: '18' }))

  test('once, and not without a quantity', async () => {
    await open(tissues)
    await screens.back()
    expect(received()).toEqual([])
    const screen = await open(tissues)
    screen.count!.salesFloorQty = 3
    await screens.go('item-lookup', { upc: napkins })
    expect(received()).toHaveLength(1)
    await vi.waitFor(() => expect(told()).toMatch(/^Updates saved for sales floor count\. Sales floor/))
  })

  test('and is not held for ever by a store that refuses it', async () => {
    backEnd.store.completedCounts.push('13')
    const screen = await open(tissues)
    screen.count!.salesFloorQty = 3
    // The first attempt to leave sends the count and is stopped by the refusal. The second asks
    // instead of sending blindly again, and "No" lets the associate out without the count.
    expect(await screens.back()).toBe(false)
    expect(screen.isUpdatable).toBe(true)
    const leaving = screens.back()
    await answerWith('No')
    expect(await leaving).toBe(true)
  })

  test('which is told even when another associate has signed in meanwhile', async () => {
    const screen = await open(tissues)
    screen.count!.salesFloorQty = 3
    void screens.back()
    // Polls without a pause, so that the move below begins soon after the request went out.
    await vi.waitFor(() => expect(received()).toHaveLength(1), { interval: 0 })
    await screens.go('counts-on-demand-dept-list', {}, { unasked: true })
    await vi.waitFor(() => expect(told()).toMatch(/^Updates saved/))
  })

  test('or by scanning the next item of the department', async () => {
    await screens.go('multi-sku-counts', { dept: '13' })
    // The scan of the next item is matched against this list, so it has to be there before the
    // count begins.
    await vi.waitFor(() => expect(appCache().has('countsList')).toBe(true))
    // Opening by a scan already counts one, so a single further scan of the same item makes two.
    const screen = await open(tissues, { isScanned: true, alwaysSaveSalesFloorOnUpdate: true })
    const [next, other] = [napkins, '07001010241']
    broadcast('scanned', tissues)
    expect(screen.count!.salesFloorQty).toBe(2)
    await nextTick()
    broadcast('scanned', next)
    await vi.waitFor(() => expect(screen.count?.info.upc).toBe(Number(next)))
    expect(received()).toEqual([expect.stringContaining('<salesFloorQty>2</salesFloorQty>')])
    expect(screen.count!.salesFloorQty).toBeUndefined()

    // This item is not in the department. The napkins on screen have no quantity yet, so they are
    // reported as not counted and the store receives nothing more.
    broadcast('scanned', other)
    expect(await answerWith('Yes')).toBe('Different Category')
    expect(told()).toBe('Not Counted – Napkins White')
    await inFront('item-lookup')
    expect(received()).toHaveLength(1)
  })
})

describe('a price change that waits for the count', () => {
  const asked = { isSipc: true, countReason: 'reason', allowZeroOh: false }

  test('falls when the count is left, if the associate says so', async () => {
    await open(tissues, asked)
    const leaving = screens.back()
    // "No" keeps the count and the price change, so the screen is not left.
    expect(await answerWith('No')).toBe('Cancel Count and Price Change?')
    expect(await leaving).toBe(false)
  })

  test('stands once the item was counted, and not with nothing to sell', async () => {
    appCache().add('pendingSipc', { priceChangeIds: ['7'], isCounted: false })
    const screen = await open(tissues, asked)
    // Zero is refused because allowZeroOh is false. With 5 the count goes through and the pending
    // change is marked as counted, its ids untouched.
    screen.count!.salesFloorQty = 0
    screen.update()
    await vi.waitFor(() => expect(told()).toMatch(/^Cannot Create Price Change/))
    screen.count!.salesFloorQty = 5
    screen.update()
    await inFront('main-sales-floor-tool')
    expect(appCache().get('pendingSipc')).toEqual({ priceChangeIds: ['7'], isCounted: true })
  })
})

test('abroad the sales floor alone is counted, from the quantity in the books', async () => {
  await enterStore({ country: 'MX' })
  const screen = await open('07016010378', {}, 'edit-inventory-tallis-and-intl')
  expect(screen.count!.salesFloorQty).toBe(24)
  // The quantity still equals the 24 from the books, so update puts a question first. "No" sends
  // nothing, which is why only the count of 20 is in the requests.
  screen.update()
  expect(await answerWith('No')).toBe('Error')
  screen.count!.salesFloorQty = 20
  const leaving = screens.back()
  expect(await answerWith('Yes')).toBe('Unsaved Changes')
  expect(await leaving).toBe(true)
  expect(received()).toEqual([
    '<item><itemNbr>501600113</itemNbr><upcNbr>7016010378</upcNbr></item><salesFloorQty>20</salesFloorQty><configName>COUNT_AUTOAPPROVE</configName>',
  ])
})
