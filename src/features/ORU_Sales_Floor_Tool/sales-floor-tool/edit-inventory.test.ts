/*
 * Drives the count screens by taps, scans and navigation, and checks which requests reach the test
 * back end, what the associate is told and which screen is in front. A test usually opens an item
 * with count, changes the quantity directly or through the field, and then submits or leaves.
 * Failures and held replies must be set up before the request they are meant for. A navigation
 * that raises a question is started without await, then the question is answered, and only then is
 * its result awaited.
 */
import { nextTick } from 'vue'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { bus } from '@/core/bus'
import { broadcast, on } from '@/core/events'
import { cancelPendingServiceCalls } from '@/core/overlays/loading'
import { toasts } from '@/core/overlays/toastr'
import type { PlaceName } from '@/core/screens/place'
import { screens } from '@/core/screens/screens'
import { user } from '@/core/user'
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
  type,
} from '@/tests/test-kit'
import { enter as enterQuantity, itemNamed, scan } from '@/tests/test-steps'
import type { EditInventoryController } from './edit-inventory.controller'

/** In no bin, with 25 on the sales floor. */
const tissues = '07013010515'
const napkins = '07013010789'
const oats = '01234567890'
const groundBeef = '21234500000'
/** In a bin that is not capped. */
const toiletPaper = '07013010241'

/**
 * Runs before each test with the default store. A test that needs another division, country or set
 * of features calls it again before it opens an item.
 */
async function enter(changes = {}) {
  await enterStore(changes)
  await open('main-sales-floor-tool')
}

beforeEach(() => enter())

/**
 * Waits until the places of the item are known, because headings, checks and questions depend on
 * them. Tests about the time before that, or about a failed lookup of places, open the screen
 * themselves.
 */
async function count(upc: string, params: object = {}, state: PlaceName = 'edit-inventory') {
  const screen = await open<typeof EditInventoryController>(state, { upc, ...params })
  await vi.waitFor(() => expect(screen.count?.locations).toBeDefined())
  return screen
}

/** The counts that the store received, without the user data at the start of each request. */
const received = () =>
  backEnd.requests
    .filter(({ url }) => url.endsWith('/workCountException'))
    .map(({ body }) => body.replace(/^.*<\/ns:input>|<\/ns:workCountException>.*$/g, '').replace(/ns:/g, ''))

test('where the store counts by item, a count is approved at once and updates the item’s screens', async () => {
  await enter({ features: ['@UA-COUNT-AT-ITEMLEVEL'] })
  // Both event channels write into one list, so the order between them is checked as well.
  const heard: unknown[] = []
  const ends = [
    on('totalOHQtyUpdated', (...values) => heard.push(values)),
    on('salesFloorQtyUpdated', (quantity, approved) => heard.push([quantity, approved])),
  ]
  for (const topic of ['EDIT_EXIT_NO_CHANGE', 'ON_HAND_EDIT_SYSTEM'] as const)
    bus.on(topic, () => heard.push(topic))
  const screen = await count(tissues)
  screen.count!.salesFloorQty = '22'
  screen.update()
  // The second call stands for a double tap. It must add neither a request nor an event.
  screen.update()
  await opened('main-sales-floor-tool')
  await vi.waitFor(() => expect(told()).toBe('Count submitted and auto approved.'))
  expect(received()).toEqual([
    '<item><itemNbr>501300226</itemNbr></item><salesFloorQty>22</salesFloorQty><createOnlySFCountRecord>false</createOnlySFCountRecord><configName>COUNT_AUTOAPPROVE</configName>',
  ])
  // The exit event comes first because it is broadcast as the screen is left, while the outcome of
  // the count is told later. It is heard although the quantity did change.
  expect(heard).toEqual(['EDIT_EXIT_NO_CHANGE', ['22', 0, '501300226'], ['22', true], 'ON_HAND_EDIT_SYSTEM'])
  // Listeners outlive the screen, so they are removed before the next test.
  ends.forEach((end) => end())
  bus.clear()
})

describe('a count that the store does not record', () => {
  test('shows an error, stays, and can be sent again', async () => {
    const screen = await count(tissues)
    screen.count!.salesFloorQty = 22
    // With status 0 nobody knows whether the store recorded the count, so the message says that it
    // may have. The 500 below is reported as a plain error.
    backEnd.spoilNext({ status: 0 }, 'workCountException')
    await tap('Update')
    await reads('Facial Tissues: this may have been recorded.')
    backEnd.spoilNext({ status: 500 }, 'workCountException')
    await tap('Update')
    await reads('An error occurred while making the updates')
    backEnd.store.completedCounts.push('13')
    await tap('Update')
    await reads('Dept 13 is already completed')
    const leaving = screens.back()
    expect(await answer('Yes')).toBe('Unsaved Changes')
    // Yes sends the count once more. The department is still completed, so the store refuses again
    // and the associate stays.
    expect(await leaving).toBe(false)
    expect(screen.count!.salesFloorQty).toBe(22)

    backEnd.store.completedCounts = []
    await tap('Update')
    await opened('main-sales-floor-tool')
    // Five requests: the one with status 0, the one with 500, two refused for the completed
    // department and the one that succeeds.
    expect(received()).toHaveLength(5)
  })

  test('stays when the associate cancels the request, can be sent again, and leaving asks about it', async () => {
    const screen = await count(tissues)
    screen.count!.salesFloorQty = 22
    backEnd.spoilNext('silence', 'workCountException')
    screen.update()
    // The request must be on its way before it is cancelled, or there would be nothing in doubt.
    await vi.waitFor(() => expect(received()).toHaveLength(1))
    await tap('Cancel')
    await vi.waitFor(() => expect(told()).toMatch(/^Facial Tissues: this may have been recorded/))

    const leaving = screens.go('item-lookup', { upc: napkins }, { startsTask: true })
    expect(await answer('Yes')).toBe('Unsaved Changes')
    expect(await leaving).toBe(true)
    // The cancelled request is the first, and the one sent by answering Yes is the second.
    expect(received()).toHaveLength(2)
    await vi.waitFor(() => expect(told()).toBe('Count update sent for manager approval.'))
  })
})

test('an item whose lookup failed shows no quantities, and can be looked up again', async () => {
  backEnd.spoilNext({ status: 500 }, 'GetProductOffering')
  const screen = await open<typeof EditInventoryController>('edit-inventory', { upc: tissues })
  await reads('An error occurred while getting the item information')
  // After a failed lookup, not even the heading of the quantities may show.
  expect(textInSight()).not.toContain('On Hand')
  await tap('Try Again')
  await vi.waitFor(() => expect(screen.count?.onHand.total).toBe(25))
})

test('an associate who submits the quantity on record is told that there is nothing to send', async () => {
  const screen = await count(tissues)
  screen.count!.salesFloorQty = 25
  // The second round uses the same screen and the same 25, so it also shows that No leaves the
  // count as it was and that the question can come again.
  for (const [button, next] of [
    ['No', 'edit-inventory'],
    ['Yes', 'main-sales-floor-tool'],
  ] as const) {
    await tap('Update')
    await answer(button)
    await opened(next)
  }
  expect(received()).toEqual([])
})

test('a count with an uncapped bin is not sent, and leaving asks about it', async () => {
  const screen = await count(toiletPaper)
  await reads('All bins must be capped to submit count.')
  await reads(/Uncapped Bins\s*001\/002\/004/)
  screen.count!.salesFloorQty = 12
  // Vue updates the button only in the next tick, so the page must not be read before.
  await nextTick()
  const disabled = [...document.querySelectorAll('button:disabled')].map(({ textContent }) =>
    textContent!.trim(),
  )
  expect(disabled).toContain('Update')
  const leaving = screens.back()
  expect(await answer('Yes')).toBe('Unsaved Changes')
  // Yes tries to submit, the uncapped bin prevents it, and the associate stays with the 12 still
  // entered.
  expect(await leaving).toBe(false)
  expect([told(), screen.count!.salesFloorQty]).toEqual([expect.stringMatching(/^You have uncapped/), 12])
  // The second attempt is answered with No, which gives the count up.
  void screens.back()
  await answer('No')
  await opened('main-sales-floor-tool')
  expect(received()).toEqual([])
})

/** Counts the bin that holds the toilet paper. */
async function countBin(quantity: string) {
  // Stops before the bin is finalized, so that a test can still pick from it. The bin must be
  // scanned before the item in it.
  await tap('Work Bins')
  await opened('binListSearch')
  await scan('B001002004')
  await opened('backroomToolMain')
  await reads('Begin Scanning')
  await scan(toiletPaper)
  await reads('Toilet Paper')
  await enterQuantity(quantity)
}

// The first column only completes the test's name. Then come the quantity saved earlier, if any,
// and the quantity counted in the bin. After 8 are picked, 20 are left of 28, or 28 of 36.
test.each([
  ['entered', undefined, '28'],
  ['entered, also if the books had too little there', undefined, '36'],
  ['saved for later', 12, '28'],
])(
  'a quantity must be confirmed if some was picked from the bins since it was %s',
  async (_, saved, inBin) => {
    // A saved quantity must be in the store before the screen opens, since the count starts from
    // it. Otherwise 12 is typed once the screen is open.
    if (saved) itemNamed('Toilet Paper Mega Roll').pendingSalesFloorCountQty = saved
    await count(toiletPaper)
    if (!saved) await enterQuantity('12')
    await countBin(inBin)
    await tap('More', document.querySelector('.bin-item')!)
    await tap('Pick Item')
    await enterQuantity('8', '.dialog')
    await answer('PICK')
    await reads('Partial pick successful')
    await tap('Finalize Bin')
    await opened('edit-inventory')
    await tap('Update')
    // The 12 was counted before 8 more came out of the bin, so Update asks first. Cancelling sends
    // nothing.
    expect(await answer('Cancel')).toBe('Sales Floor Count')
    // 12 and the 8 picked make 20. A quantity entered after the pick goes out without another
    // question.
    await enterQuantity('20')
    await tap('Update')
    await opened('main-sales-floor-tool')
    expect(received()).toEqual([expect.stringContaining('<salesFloorQty>20<')])
  },
)

test('a quantity needs no confirmation if the bin was only counted, though it held less than the books had', async () => {
  await count(toiletPaper)
  await enterQuantity('12')
  // This is the counterpart of the test above: the bin is counted but nothing is picked, so the 12
  // still holds and Update sends it at once.
  await countBin('20')
  await tap('Finalize Bin')
  await opened('edit-inventory')
  await tap('Update')
  await opened('main-sales-floor-tool')
  expect(received()).toEqual([expect.stringContaining('<salesFloorQty>12<')])
})

test('where counts can be saved for later, that works with uncapped and with unknown bins', async () => {
  await enter({ features: ['@UA-COUNT-AT-ITEMLEVEL'] })
  for (const [quantity, isKnown] of [
    [7, true],
    [8, false],
  ] as const) {
    // In the second round the lookup of places fails, so the bins stay unknown. The count function
    // above would wait in vain then, hence the wait below accepts either result.
    if (!isKnown) backEnd.spoilNext({ status: 500 }, 'GetProductLocation')
    const screen = await open<typeof EditInventoryController>('edit-inventory', { upc: toiletPaper })
    await vi.waitFor(() => expect(screen.count?.locations ?? screen.count?.hasLocationsFailed).toBeTruthy())
    screen.count!.salesFloorQty = quantity
    const leaving = screens.back()
    expect(await answer('Yes')).toBe('Unsaved Changes')
    // Here Yes saves the count for later instead of submitting it, so the uncapped bin doesn't
    // keep the associate on the screen.
    expect(await leaving).toBe(true)
    await vi.waitFor(() => expect(told()).toBe('Count Saved'))
  }
  // A saved count is recognized by createOnlySFCountRecord being true. The submitted count in the
  // first test has false there.
  const kept = (quantity: number) =>
    expect.stringContaining(`Qty>${quantity}</salesFloorQty><createOnlySFCountRecord>true<`)
  expect(received()).toEqual([kept(7), kept(8)])
})

test('a quantity that was entered before its heading was known must be confirmed', async () => {
  // The reply with the places is held, so that 12 can be entered under the first heading, before
  // the final one replaces it.
  const arrive = backEnd.hold('GetProductLocation')
  const screen = await open<typeof EditInventoryController>('edit-inventory', { upc: tissues })
  await reads('CountsQty')
  screen.count!.salesFloorQty = 12
  arrive()
  await reads('Count All LocationsTotal Qty')
  await tap('Update')
  // The new heading asks for a total of all locations, so the 12 may have been meant differently.
  // Cancel gives the associate a chance to correct it.
  expect(await answer('Cancel')).toBe('Count All Locations')
  expect(received()).toEqual([])
  // Lets the cancelled update run to its end before the button is tapped again.
  await new Promise((resolve) => setTimeout(resolve))
  await tap('Update')
  // The second tap sends the same 12 without asking again.
  await opened('main-sales-floor-tool')
  expect(received()).toHaveLength(1)
})

test('a quantity must also be confirmed if its bins were only found on the second try', async () => {
  backEnd.spoilNext('silence', 'GetProductLocation')
  const screen = await open<typeof EditInventoryController>('edit-inventory', { upc: tissues })
  await reads('CountsQty')
  screen.count!.salesFloorQty = 12
  // The unanswered lookup is cancelled after the quantity was entered, so only the second try
  // brings the places and the new heading.
  cancelPendingServiceCalls(true)
  await tap('Try Again')
  await reads('Count All LocationsTotal Qty')
  await tap('Update')
  // Confirming in the dialog sends the count directly, without another tap on the button.
  expect(await answer('Update')).toBe('Count All Locations')
  await opened('main-sales-floor-tool')
  expect(received()).toHaveLength(1)
})

test('leaving asks about a new quantity even before the bins of the item are known', async () => {
  // The screen is entered without the usual waiting, because this test needs the short time
  // between the arrival of the item and that of its places.
  await screens.go('edit-inventory', { upc: tissues })
  const screen = front<typeof EditInventoryController>('edit-inventory')
  // Each turn waits only for a microtask, so the loop ends as soon as the count exists. It relies
  // on the back end answering without timers, which could not fire while the loop runs.
  while (!screen.count) await Promise.resolve()
  expect(screen.count.locations).toBeUndefined()
  screen.count.salesFloorQty = 22
  const leaving = screens.back()
  expect(await answer('No')).toBe('Unsaved Changes')
  expect(await leaving).toBe(true)
})

test('the question about a count waits for the next screen, and the count is sent once', async () => {
  const screen = await count(tissues)
  screen.count!.salesFloorQty = 22
  let arrive!: () => void
  // The next screen is loaded only when this promise resolves, so the test decides when the
  // question may appear.
  const isThere = new Promise<void>((resolve) => (arrive = resolve))
  const load = vi.fn(() => isThere)
  const leaving = screens.go('item-lookup', { upc: napkins }, { load, startsTask: true })
  await vi.waitFor(() => expect(load).toHaveBeenCalled())
  // While the next screen is still loading, no question may be open.
  expect(document.querySelector('.dialog')).toBeNull()
  arrive()
  await answer('Yes')
  expect(await leaving).toBe(true)
  expect(received()).toHaveLength(1)
})

test('a scan of the next item does not replace a count whose bins must be capped', async () => {
  await screens.go('multi-sku-counts', { dept: '13' })
  const screen = await count(toiletPaper, { alwaysSaveSalesFloorOnUpdate: true })
  screen.count!.salesFloorQty = 12
  broadcast('scanned', tissues)
  // The scan tries to submit the 12 first. As the bin isn't capped, the attempt ends with this
  // message and the item stays.
  await vi.waitFor(() => expect(told()).toMatch(/^You have uncapped bins/))
  expect(screen.count!.salesFloorQty).toBe(12)
})

test('a scan of the next item replaces a pending count that nobody has changed', async () => {
  // The pending quantity must be set before the item is opened, as the count starts from it.
  backEnd.store.items.find(({ upc }) => upc === toiletPaper)!.pendingSalesFloorCountQty = 7
  await open('multi-sku-counts', { dept: '13' })
  // The scan handler may switch only to items in this cache entry, so a scan that came earlier
  // could not reach the next item.
  await vi.waitFor(() => expect(appCache().has('countsList')).toBe(true))
  const screen = await count(toiletPaper, { alwaysSaveSalesFloorOnUpdate: true })
  expect(screen.count!.salesFloorQty).toBe(7)
  broadcast('scanned', tissues)
  await vi.waitFor(() => expect(screen.count!.info.upc).toBe(Number(tissues)))
  // The 7 was on record already, so switching items has nothing to send.
  expect(received()).toEqual([])
})

test('setting an item on feature to zero asks for confirmation, but only once', async () => {
  backEnd.store.items.find(({ upc }) => upc === tissues)!.isOnFeature = true
  const screen = await count(tissues)
  screen.count!.salesFloorQty = 0
  screen.update()
  // Cancel stops the first attempt. The second one passes without a question, and the zero is sent
  // exactly once.
  expect(await answer('Cancel')).toBe('On Feature')
  expect(received()).toEqual([])
  await new Promise((resolve) => setTimeout(resolve))
  screen.update()
  await opened('main-sales-floor-tool')
  expect(received()).toHaveLength(1)
})

describe('a count is what the associate entered', () => {
  /** Five of them are in a pending count. */
  const brownSugar = '07092011885'

  const openDepartment = async (dept: string) => {
    await open('multi-sku-counts', { dept })
    await vi.waitFor(() => expect(appCache().has('countsList')).toBe(true))
  }

  test.each(['.', '7'])('nothing is submitted after "%s" was typed and erased', async (typed) => {
    // In a club, leaving submits whatever was entered. A remnant of the erased text would
    // therefore show up as a request.
    await enter({ division: '18' })
    const screen = await count(tissues)
    await nextTick()
    const field = document.querySelector<HTMLInputElement>('.quantity input')!
    field.focus()
    await type(field, typed)
    // Only the "7" is erased by an edit. The "." is left for the field to deal with when it loses
    // the focus.
    if (typed !== '.') await edit(field, '', 0, 1)
    field.blur()
    expect(screen.count!.salesFloorQty).toBeUndefined()
    expect(await screens.back()).toBe(true)
    expect(received()).toEqual([])
  })

  test.each([
    ['pieces', tissues, undefined],
    ['a weight', groundBeef, 12.5],
  ])('12.5 is accepted only for weights: %s', async (_, upc, then) => {
    // The refused 12.5 pieces leave the quantity undefined, while the same text is taken over as a
    // number for the item sold by weight.
    const screen = await count(upc)
    await nextTick()
    await type(document.querySelector<HTMLInputElement>('.quantity input')!, '12.5')
    expect(screen.count!.salesFloorQty).toBe(then)
  })

  test.each([
    ['a store', '1'],
    ['a club, where leaving submits the count', '18'],
  ])('12.5 pieces are reported as invalid before they are lost, in %s', async (_, division) => {
    await enter({ division })
    await openDepartment('13')
    await count(tissues)
    await nextTick()
    const field = document.querySelector<HTMLInputElement>('[data-state="edit-inventory"] .quantity input')!
    await type(field, '12.5')
    // The button and a scan of the next item both submit. Neither may drop the refused text
    // silently.
    for (const submit of [() => tap('Update'), () => broadcast('scanned', napkins)]) {
      await submit()
      await vi.waitFor(() => expect(told()).toBe('Invalid Quantity: 12.5\nPieces are whole numbers'))
      // Emptied so that the second way can't pass on the message of the first.
      toasts.length = 0
    }
    // Yes can't submit 12.5 pieces, so the associate stays. No gives the entry up and leaves.
    for (const [button, isOver] of [
      ['Yes', false],
      ['No', true],
    ] as const) {
      const leaving = screens.back()
      expect(await answer(button)).toBe('Unsaved Changes')
      expect([await leaving, told()]).toEqual([isOver, 'Invalid Quantity: 12.5\nPieces are whole numbers'])
    }
    expect(received()).toEqual([])
  })

  test('a scan counts once, and the item is still there when the associate comes back', async () => {
    await enter({ division: '18' })
    await openDepartment('92')
    const screen = await count(brownSugar, { isScanned: true, alwaysSaveSalesFloorOnUpdate: true })
    // Covers the count with another screen and comes back. The screen is entered again with the
    // same parameters, isScanned among them.
    const goAndReturn = async () => {
      await open('settings')
      await screens.back()
      await nextTick()
      await vi.waitFor(() => expect(screen.count?.locations).toBeDefined())
    }
    // Five are pending and the scan adds one. Coming back must not apply that scan a second time,
    // so 6 is expected below, too.
    expect(screen.count!.salesFloorQty).toBe(6)
    await goAndReturn()
    expect(screen.count!.salesFloorQty).toBe(6)
    // The scan switches the screen to the oats. After the next detour they must still be there,
    // although the screen was opened for the sugar.
    broadcast('scanned', oats)
    await vi.waitFor(() => expect(screen.count?.info.upc).toBe(Number(oats)))
    await goAndReturn()
    expect(screen.count!.info.upc).toBe(Number(oats))
    for (const body of received()) expect(body).toContain('<salesFloorQty>6<')
    // Nothing waits for the oats, so their scan is only counted together with the next one.
    broadcast('scanned', oats)
    // The scan that switched to the oats and this one make 2.
    expect(screen.count!.salesFloorQty).toBe(2)
  })

  test('after a cancelled lookup, the associate can scan the same item or another one', async () => {
    await openDepartment('13')
    for (const scanned of [tissues, napkins]) {
      // Requests of the previous round are dropped, as the wait below expects exactly one lookup.
      backEnd.requests.length = 0
      backEnd.spoilNext('silence', 'GetProductOffering')
      const screen = await open<typeof EditInventoryController>('edit-inventory', { upc: tissues })
      // The lookup must have been sent before it can be cancelled.
      await vi.waitFor(() => expect(backEnd.sent('GetProductOffering')).toHaveLength(1))
      cancelPendingServiceCalls(true)
      await vi.waitFor(() => expect(screen.item.hasFailed).toBe(true))
      broadcast('scanned', scanned)
      // Scanning the same item must start a new lookup, even though the screen already stands for
      // that item.
      await vi.waitFor(() => expect(screen.count?.info.upc).toBe(Number(scanned)))
      await screens.back()
    }
  })

  test('a negative quantity can’t be submitted, even if it is the one on record', async () => {
    await enter({ division: '18', country: 'MX' })
    const screen = await count('07001010926', {}, 'edit-inventory-tallis-and-intl')
    // This screen starts from the quantity on record, which is below zero here, and the test
    // leaves it untouched.
    expect(screen.count!.salesFloorQty).toBe(-2)
    screen.update()
    await vi.waitFor(() => expect(told()).toBe('Enter a valid sales floor quantity'))
    // An unchanged quantity would normally raise a question. It is skipped here, since a yes could
    // not be carried out.
    expect(document.querySelector('.dialog')).toBeNull()
  })
})

describe('a club submits a count when the associate leaves', () => {
  beforeEach(() => enter({ division: '18' }))

  test('the count is sent once, and not without a quantity', async () => {
    // The first visit enters nothing, so leaving sends nothing. Only the 3 of the second visit is
    // submitted.
    await count(tissues)
    await screens.back()
    expect(received()).toEqual([])
    const screen = await count(tissues)
    screen.count!.salesFloorQty = 3
    await screens.go('item-lookup', { upc: napkins }, { startsTask: true })
    expect(received()).toHaveLength(1)
    await vi.waitFor(() => expect(told()).toMatch(/^Updates saved for sales floor count\. Sales floor/))
  })

  test.each([
    ['refuses it', () => backEnd.store.completedCounts.push('13')],
    ['does not say what would be replaced', () => backEnd.spoilNext({ status: 0 }, 'GetProductOffering')],
  ])('the associate can still leave if the store %s', async (_, refuse) => {
    const screen = await count(tissues)
    screen.count!.salesFloorQty = 3
    // Called only after the item is open, so that the failure hits the check before sending and
    // not the first lookup.
    refuse()
    // The first attempt submits without a question and fails, so the associate stays. After that
    // the count is open again, which makes the second attempt ask, and No discards it.
    expect(await screens.back()).toBe(false)
    expect(screen.isUpdatable).toBe(true)
    const leaving = screens.back()
    await answer('No')
    expect(await leaving).toBe(true)
  })

  test('the outcome is shown even if other screens covered the count', async () => {
    const screen = await count(tissues)
    screen.count!.salesFloorQty = 3
    await open('settings')
    // The count lies beneath the settings when the task ends. It must still be submitted, and its
    // message must reach the associate on the new screen.
    await screens.go('main-sales-floor-tool', {}, { startsTask: true })
    await vi.waitFor(() => expect(told()).toMatch(/^Updates saved/))
  })

  test('a scan of the next item of the department submits the count, too', async () => {
    await screens.go('multi-sku-counts', { dept: '13' })
    await vi.waitFor(() => expect(appCache().has('countsList')).toBe(true))
    const screen = await count(tissues, { isScanned: true, alwaysSaveSalesFloorOnUpdate: true })
    const [next, other] = [napkins, '07001010241']
    // An item may name itself as its prime item, or name none.
    Object.assign(
      backEnd.store.items.find(({ upc }) => upc === next)!,
      { primeItemNbr: undefined },
    )
    broadcast('scanned', tissues)
    // The scan that opened the item was kept without a quantity, and together with this one it
    // makes 2.
    expect(screen.count!.salesFloorQty).toBe(2)
    // A real scan never arrives in the same tick as the one before it.
    await new Promise((resolve) => setTimeout(resolve))
    broadcast('scanned', next)
    await vi.waitFor(() => expect(screen.count?.info.upc).toBe(Number(next)))
    expect(received()).toEqual([expect.stringContaining('<salesFloorQty>2</salesFloorQty>')])
    // The napkins have been scanned only once, so their quantity is still blank.
    expect(screen.count!.salesFloorQty).toBeUndefined()

    broadcast('scanned', other)
    // This item is not in the chosen department. The dialog offers its information instead of a
    // count, and speaks of a category because this is a club.
    expect(await answer('Yes')).toBe('Different Category')
    expect(told()).toBe('Not Counted – Napkins White')
    await opened('item-lookup')
    // The single scan of the napkins is not submitted. The associate is told so, and the count of
    // the tissues remains the only request.
    expect(received()).toHaveLength(1)
  })
})

describe('a price change that needs a count', () => {
  const asked = { isSipc: true, countReason: 'reason', allowZeroOh: false }

  test('is cancelled by leaving the count, but only after a question', async () => {
    await count(tissues, asked)
    const leaving = screens.back()
    // Nothing has been entered yet, but leaving would also give up the price change, so the
    // question comes anyway. No keeps the associate on the count.
    expect(await answer('No')).toBe('Cancel Count and Price Change?')
    expect(await leaving).toBe(false)
  })

  test.each(['1', '18'])('goes ahead after a count above zero: division %s', async (division) => {
    await enter({ division })
    // The pending price change is put into the cache by hand, because this test opens the count
    // directly.
    appCache().add('pendingSipc', { priceChangeIds: ['7'], isCounted: false })
    // An item on feature normally asks before it is set to zero. For a price change the zero is
    // refused outright, so that question must not come first.
    backEnd.store.items.find(({ upc }) => upc === tissues)!.isOnFeature = true
    const screen = await count(tissues, asked)
    screen.count!.salesFloorQty = 0
    await tap('Update')
    await vi.waitFor(() => expect(told()).toMatch(/^Cannot Create Price Change/))
    screen.count!.salesFloorQty = 5
    await tap('Update')
    await opened('main-sales-floor-tool')
    // Only isCounted has changed, and the ids of the price changes are kept.
    expect(appCache().get('pendingSipc')).toEqual({ priceChangeIds: ['7'], isCounted: true })
  })
})

test('abroad, the count covers only the sales floor and starts from the quantity on record', async () => {
  await enter({ country: 'MX', features: [] })
  const screen = await count('07016010378', {}, 'edit-inventory-tallis-and-intl')
  expect(screen.count!.salesFloorQty).toBe(24)
  screen.update()
  // The 24 on record is unchanged, so Update asks first, and No sends nothing.
  expect(await answer('No')).toBe('Error')
  screen.count!.salesFloorQty = 20
  const leaving = screens.back()
  expect(await answer('Yes')).toBe('Unsaved Changes')
  expect(await leaving).toBe(true)
  // The only request is the one from leaving with 20. It names the UPC beside the item number and
  // has no createOnlySFCountRecord.
  expect(received()).toEqual([
    '<item><itemNbr>501600113</itemNbr><upcNbr>7016010378</upcNbr></item><salesFloorQty>20</salesFloorQty><configName>COUNT_AUTOAPPROVE</configName>',
  ])
})

test('leaving from the list of uncapped bins asks about the count, too', async () => {
  const screen = await count(toiletPaper, { countReason: 'P' })
  screen.count!.salesFloorQty = '7'
  // The list of bins now covers the count, so the question must come from a screen that isn't in
  // front.
  await open('binListSearch', { upc: toiletPaper, NavToState: 'backroomToolMain' })
  const leaving = screens.go('main-sales-floor-tool')
  expect(await answer('No')).toBe('Unsaved Changes')
  expect(await leaving).toBe(true)
  expect(received()).toEqual([])
})

describe('a changed shelf capacity', () => {
  // Replaces the function of the same name above: here it collects the capacities that were sent,
  // not the counts.
  const received = () =>
    backEnd.sent('UpdateProductLocationCapacity').map(({ body }) => /amount>(\d+)/.exec(body)![1])
  const countFor = (upc: string) => count(upc, { applicationName: 'DOWNSTOCK' })

  test('can be sent without a count, but not above the maximum', async () => {
    const screen = await countFor(tissues)
    screen.count!.shelfCap.entered = '9999'
    await tap('Update')
    await answer('OK')
    expect(screens.front?.state).toBe('edit-inventory')
    screen.count!.shelfCap.entered = '20'
    await tap('Update')
    await opened('main-sales-floor-tool')
    await vi.waitFor(() => expect(told()).toBe('Shelf Cap change updated.'))
    // The 9999 did reach the store, so it is the reply that turns it down. The associate can then
    // correct the entry on the same screen.
    expect(received()).toEqual(['9999', '20'])
    expect(backEnd.sent('workCountException')).toEqual([])
  })

  test.each([
    ['its places are looked up', 'GetProductLocation', undefined],
    ['its count is sent', 'workCountException', 22],
  ])('is saved before the next associate takes over while %s', async (_, operation, salesFloorQty) => {
    // Holds one reply, so that the next associate signs in while the submission is halfway.
    const end = backEnd.hold(operation)
    const screen = await open<typeof EditInventoryController>('edit-inventory', { upc: tissues })
    await vi.waitFor(() => expect(screen.count).toBeDefined())
    // A count can be sent only when the places are known. The first case must not wait for them,
    // because there their reply is the one being held.
    if (salesFloorQty) await vi.waitFor(() => expect(screen.count!.locations).toBeDefined())
    Object.assign(screen.count!, { salesFloorQty }).shelfCap.entered = 20
    screen.update()
    await vi.waitFor(() => expect(backEnd.sent(operation)).toHaveLength(1))
    // The change of user starts before the held reply arrives and is awaited after it. That the 20
    // is there at the end shows that the submission wasn't cut off.
    const isNextIn = user.updateUser({ userId: 'rpatel3', siteId: 1234 })
    end()
    await isNextIn
    expect(received()).toEqual(['20'])
  })

  test('does not send or report the count twice if the store refuses it', async () => {
    const reported = vi.fn()
    bus.on('ON_HAND_EDIT_SYSTEM', reported)
    const screen = await countFor(tissues)
    Object.assign(screen.count!, { salesFloorQty: 22 }).shelfCap.entered = 20
    backEnd.spoilNext({ status: 500 }, 'UpdateProductLocationCapacity')
    const leaving = screens.back()
    await answer('Yes')
    // The count was recorded but the capacity was not, so the submission as a whole failed and the
    // associate stays.
    expect(await leaving).toBe(false)
    // One message covers both results, so the associate knows which part is still to be done.
    expect(told()).toBe('Count update sent for manager approval. Unable to update shelf cap changes')
    await tap('Update')
    await opened('main-sales-floor-tool')
    await vi.waitFor(() => expect(told()).toBe('Shelf Cap change updated.'))
    // The second attempt sends the capacity alone. Request and event for the count both stay at
    // one.
    expect(backEnd.sent('workCountException')).toHaveLength(1)
    expect(reported).toHaveBeenCalledTimes(1)
    bus.clear()
  })

  test('is sent with a count that is saved for later, which its failure does not repeat', async () => {
    await enter({ features: ['@UA-COUNT-AT-ITEMLEVEL'] })
    const screen = await countFor(toiletPaper)
    Object.assign(screen.count!, { salesFloorQty: 22 }).shelfCap.entered = 20
    backEnd.spoilNext({ status: 500 }, 'UpdateProductLocationCapacity')
    // The item has an uncapped bin, which doesn't matter for saving.
    await tap('Save Counts')
    await reads('Count Saved Unable to update shelf cap changes')
    await tap('Save Counts')
    await opened('main-sales-floor-tool')
    await vi.waitFor(() => expect(told()).toBe('Shelf Cap change updated.'))
    // The capacity went out twice, first refused and then accepted, while the saved count went out
    // once.
    expect([received(), backEnd.sent('workCountException').length]).toEqual([['20', '20'], 1])
  })

  test('does not keep a count from being sent again after another one may have replaced it', async () => {
    const screen = await countFor(tissues)
    Object.assign(screen.count!, { salesFloorQty: 22 }).shelfCap.entered = 20
    backEnd.spoilNext({ status: 500 }, 'UpdateProductLocationCapacity')
    await tap('Update')
    await reads('Unable to update shelf cap changes')
    screen.count!.salesFloorQty = 23
    // With status 0 the store may or may not have replaced the 22 by the 23.
    backEnd.spoilNext({ status: 0 }, 'workCountException')
    await tap('Update')
    await reads('Facial Tissues: this may have been recorded.')
    // The 22 equals the count that was sent first, but it may no longer be the one on record. It
    // must go out again, which gives 22, 23, 22.
    screen.count!.salesFloorQty = 22
    await tap('Update')
    await opened('main-sales-floor-tool')
    const counts = backEnd.sent('workCountException').map(({ body }) => /salesFloorQty>(\d+)/.exec(body)![1])
    expect(counts).toEqual(['22', '23', '22'])
  })

  test('is sent with the count, or alone if the count has uncapped bins', async () => {
    const screen = await countFor(tissues)
    Object.assign(screen.count!, { salesFloorQty: 22 }).shelfCap.entered = 20
    await tap('Update')
    await opened('main-sales-floor-tool')
    await vi.waitFor(() =>
      expect(told()).toBe('Count update sent for manager approval. Shelf Cap change updated.'),
    )
    const other = await countFor(toiletPaper)
    Object.assign(other.count!, { salesFloorQty: 22 }).shelfCap.entered = 20
    void screens.back()
    await answer('Yes')
    // Yes to saving leads to a second question, as the uncapped bin holds back the count. Update
    // then sends the capacity alone.
    expect(await answer('Update')).toBe('Uncapped Bins')
    await opened('main-sales-floor-tool')
    expect(received()).toEqual(['20', '20'])
    // Only the tissues' count was sent, although both capacities were.
    expect(backEnd.sent('workCountException')).toHaveLength(1)
  })
})
