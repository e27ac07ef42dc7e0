/*
 * Runs the screen for counting a bin against a simulated back end, by taps, typing and scans. A
 * test usually fills the bin, opens the screen, lists items and finalizes or leaves, and then
 * compares the store's books and the requests that were sent. The helpers share `vm`, which
 * `startCapping` sets, so they work only after it. Replies are held back, spoiled or left out to
 * reach the moments when a scan, an entry, a pick and the end of the count overlap. Fake timers
 * stand in for the pause after typing.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { appCache } from '@/core/app-cache'
import { broadcast } from '@/core/events'
import { waits } from '@/core/overlays/layers'
import { cancelPendingServiceCalls } from '@/core/overlays/loading'
import { toasts } from '@/core/overlays/toastr'
import { $kvServiceManager } from '@/core/requests-under-way'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { annualInventory, rememberInventory } from '@/shared/annual-inventory'
import { takeInHand } from '@/shared/bins/bin-selection'
import {
  addScreen,
  answer,
  backEnd,
  edit,
  enterStore,
  front,
  handOverDuring,
  open,
  opened,
  reads,
  tap,
  told,
} from '@/tests/test-kit'
import { itemNamed } from '@/tests/test-steps'
import type { BackroomToolMainController } from './backroom-tool-main.controller'

/**
 * The refusal is only in the body of this reply, so the screen has to read the status and can't
 * rely on an error of the request.
 */
const NOT_TAKEN =
  '<Envelope><Body><finalizeAuditResponse><status>1</status></finalizeAuditResponse></Body></Envelope>'

let vm: ReturnType<typeof front<typeof BackroomToolMainController>>

/**
 * Looked up at each call, so that it reflects what the store holds at that moment.
 */
const bin = () => backEnd.store.bins[0]!

/** Fills the bin with these items, and sets how many of each the sales floor needs. */
function fill(content: Record<string, [quantity: number, need?: number]>) {
  // Replaces the whole content, so an item that isn't named here is no longer in the bin.
  bin().items = Object.entries(content).map(([name, [quantity, need = 0]]) => {
    const item = itemNamed(name)
    // What is on hand but not in the backroom is on the sales floor. With 18 in the bin and a need
    // of 6, the floor holds 6 less than its shelf capacity, and with a need of 0 the shelf is full
    // and no pick is proposed.
    Object.assign(item, { backroomQty: quantity, onHandQty: quantity + item.shelfCapacityQty - need })
    return { upc: item.upc, quantity, pickQuantity: 0 }
  })
}

/** What the store's records say about the bin's content. */
const held = () =>
  Object.fromEntries(
    bin().items.map(({ upc, quantity }) => [
      backEnd.store.items.find((item) => item.upc === upc)!.description,
      quantity,
    ]),
  )

/**
 * Resolves when the request to begin has been sent, which may be before its reply. It expects
 * exactly one such request, so a test that starts a second count empties `backEnd.requests` first.
 */
async function startCapping(params = {}) {
  const { sgln } = bin()
  takeInHand({ bin: '001/001/001', sgln })
  vm = await open('backroomToolMain', { sgln, sensitivityLevel: 3, ...params })
  await vi.waitFor(() => expect(backEnd.sent('beginAudit')).toHaveLength(1))
}

/**
 * Scans come before the count is open to no effect, hence the wait. The names are then broadcast
 * without a pause, so their lookups may overlap.
 */
async function scan(...names: string[]) {
  await vi.waitFor(() => expect(vm.audit.isOpen).toBe(true))
  for (const name of names) broadcast('scanned', itemNamed(name).upc)
}

/**
 * Waits until the list consists of exactly these items, so anything listed earlier must be named
 * again.
 */
async function list(...names: string[]) {
  await scan(...names)
  await vi.waitFor(() => expect(listed().map(([name]) => name)).toEqual(names.reverse()))
}

/** The store records the count, but its reply doesn't come, and the associate stops waiting. */
async function finalizeUnanswered() {
  // A test may have tried to finalize before, so the new request is recognised by the number going
  // up.
  const before = backEnd.sent('finalizeAudit').length
  backEnd.spoilNext('unanswered', 'finalizeAudit')
  await tap('Finalize Bin')
  await vi.waitFor(() => expect(backEnd.sent('finalizeAudit')).toHaveLength(before + 1))
  // The wait can be given up only once the request is out; otherwise the store would have nothing
  // to record.
  cancelPendingServiceCalls(true)
  await vi.waitFor(() => expect(told()).toMatch('may have been recorded'))
}

/**
 * Pairs of name and quantity from the top row down, in the unit on the screen: 60 pounds of
 * bananas in cases of 40 read 1.5.
 */
const listed = () => vm.items.itemList.map(({ item }) => [item.description, item.displayQuantity])

/** The value of an element in the newest request of this operation. */
const said = (operation: string, name: string) =>
  new RegExp(`[<:]${name}>([^<]*)<`).exec(backEnd.sent(operation).at(-1)?.body ?? '')?.[1]

// The start screen lies behind the count, and is where most counts return to when they end.
beforeEach(async () => {
  await enterStore()
  await open('backroomToolStart')
})

describe('counting a bin', () => {
  // Honey is in the bin but is never scanned, so it must be missing from the books at the end.
  test('the count replaces the bin’s content; items shown in cases are sent in eaches', async () => {
    fill({ Bananas: [60], 'Basmati Rice': [16], Honey: [6] })
    await startCapping()
    expect(said('beginAudit', 'mode')).toBeUndefined()
    await list('Basmati Rice', 'Bananas')
    expect(listed()).toEqual([
      ['Bananas', 1.5],
      ['Basmati Rice', 16],
    ])
    expect(said('getOruItemInfoCheckBinPick', 'pickRuleSensitivity')).toBe('3')

    // One tap adds half a case, from 1.5 to 2 cases, which is 80 pounds. That is above the 60 in
    // the books, so a new lookup is due after 3000 ms without a change.
    vi.useFakeTimers()
    await tap('Increase', document.querySelector('.quantity')!)
    expect(vm.items.isBusy).toBe(true)
    await vi.advanceTimersByTimeAsync(2999)
    // These two are the lookups of the scans. The third goes out with the last millisecond.
    expect(backEnd.sent('getOruItemInfoCheckBinPick')).toHaveLength(2)
    await vi.advanceTimersByTimeAsync(1)
    vi.useRealTimers()
    await vi.waitFor(() => expect(vm.items.isBusy).toBe(false))
    expect(said('getOruItemInfoCheckBinPick', 'currentUserInputQty')).toBe('80')
    expect(said('getOruItemInfoCheckBinPick', 'itemScannedIndicator')).toBe('false')

    // The scan comes before the pause is over, so its own lookup carries the raised quantity of
    // 2.5 cases, or 100 pounds, and no separate one is needed.
    await tap('Increase', document.querySelector('.quantity')!)
    await scan('Bananas')
    await vi.waitFor(() => expect(vm.items.isBusy).toBe(false))
    expect(said('getOruItemInfoCheckBinPick', 'currentUserInputQty')).toBe('100')
    expect(said('getOruItemInfoCheckBinPick', 'itemScannedIndicator')).toBe('true')
    await tap('Finalize Bin')
    await opened('backroomToolStart')
    expect(held()).toEqual({ Bananas: 100, 'Basmati Rice': 16 })
  })

  // 61 pounds are 1.525 cases of 40, shown as 2. As long as the field says 2, it stands for the
  // exact 61; at 2.5 it is converted to 100. Going back to 2 gives 61 again, because a tap doesn't
  // alter the exact quantity.
  test.each([
    ['untouched', 'stay as they are', [], 61],
    ['changed', 'are counted in half cases', ['Increase'], 100],
    ['changed and changed back', 'stay as they are', ['Increase', 'Decrease'], 61],
  ])('%s, 61 pounds that are shown as 2 cases %s', async (_, __, taps, then) => {
    fill({ Bananas: [61] })
    await startCapping()
    await list('Bananas')
    expect(listed()).toEqual([['Bananas', 2]])
    for (const button of taps) await tap(button, document.querySelector('.quantity')!)
    await tap('Finalize Bin')
    await opened('backroomToolStart')
    expect(held()).toEqual({ Bananas: then })
  })

  test('a weighed item that is not bulk is counted with two decimals', async () => {
    fill({ 'Ground Beef Lean': [12] })
    // The item has to be listed even though this request fails.
    backEnd.spoilNext({ status: 500 }, 'evaluateOruRule')
    await startCapping()
    await list('Ground Beef Lean')
    const field = document.querySelector<HTMLInputElement>('.quantity input')!
    // While this goes unanswered, the app can't confirm that the item may have a fraction, and
    // refuses it as it would for pieces. The second tap on "Finalize" meets a back end that
    // answers, and 12.35 is accepted.
    backEnd.spoilNext('silence', 'GetProductOffering')
    await edit(field, '12,35', 0, field.value.length)
    await tap('Finalize Bin')
    await reads('Loading')
    $kvServiceManager.loseAnswers()
    await vi.waitFor(() => expect(told()).toBe('Invalid Quantity: 12.35\nPieces are whole numbers'))
    await tap('Finalize Bin')
    await opened('backroomToolStart')
    expect(held()).toEqual({ 'Ground Beef Lean': 12.35 })
  })

  // Goes through the ways in which finalizing can be held up, in one count: an empty field, a
  // fraction of a piece, a running lookup, an error and a missing reply.
  test('finalizing needs a valid quantity for every item, and waits for running lookups', async () => {
    fill({ Bananas: [60], Honey: [6] })
    await startCapping()
    await list('Honey')
    await tap('Increase', document.querySelector('.quantity')!)
    expect(vm.items.isBusy).toBe(true)
    await edit(document.querySelector<HTMLInputElement>('.quantity input')!, '', 0)
    await tap('Finalize Bin')
    expect(told()).toBe('Please enter a quantity greater than zero')
    await edit(document.querySelector<HTMLInputElement>('.quantity input')!, '12.5')
    // Scanning, finalizing and picking each check the entry before anything is sent. The action
    // with index 3 is "Pick Item".
    for (const [act, message] of [
      [() => scan('Honey'), 'Invalid Quantity: 12.5\nPieces are whole numbers'],
      [() => tap('Finalize Bin'), 'Invalid Quantity: 12.5\nPieces are whole numbers'],
      [
        () => vm.actions(vm.items.itemList[0]!)[3]!.onTap(),
        'Invalid Quantity: 12.5\nPieces are whole numbers',
      ],
    ] as const) {
      // All three give the same message, so the one from the turn before would satisfy the wait.
      toasts.length = 0
      await act()
      await vi.waitFor(() => expect(told()).toBe(message))
    }
    // Set in the data and not through the field, so no change is reported and the 4 can reach the
    // back end only by the scan. The case's barcode is first looked up with a quantity of 0; its
    // reply shows that it is honey, which is listed, and the second lookup then sends the 4.
    vm.items.itemList[0]!.item.displayQuantity = 4
    broadcast('scanned', itemNamed('Honey').caseUpc)
    await vi.waitFor(() => expect(said('getOruItemInfoCheckBinPick', 'currentUserInputQty')).toBe('4'))
    await vi.waitFor(() => expect(vm.items.isBusy).toBe(false))
    expect(listed()).toEqual([['Honey', 4]])

    // With the reply held back, the list is certain to be busy when it is checked.
    const reply = backEnd.hold('getOruItemInfoCheckBinPick')
    await scan('Bananas')
    expect(vm.items.isBusy).toBe(true)
    reply()
    backEnd.spoilNext({ status: 500 }, 'finalizeAudit')
    await tap('Finalize Bin')
    expect(await answer('OK')).toBe('Error')
    expect(vm.items.itemList).toHaveLength(2)
    await finalizeUnanswered()
    // Leaving must warn that the store may have the count already. After "No" the count is still
    // there and can be finalized again.
    void screens.back()
    await reads('001/001/001: this may have been recorded. Would you like to Cancel the Audit?')
    await answer('No')
    await tap('Finalize Bin')
    await opened('backroomToolStart')
    expect(held()).toEqual({ Bananas: 60, Honey: 4 })
  })

  // A failed lookup stops the finalizing, because a count without the peas would take them out of
  // the bin. The associate has to scan them again and tap once more.
  test('a tap on "Finalize" is carried out once all items have been looked up', async () => {
    fill({ Honey: [4], Peas: [24], Bananas: [60] })
    await startCapping()
    await list('Honey')
    await tap('Increase', document.querySelector('.quantity')!)
    // The next lookup is that of the peas, since the raised honey still waits for its pause.
    backEnd.spoilNext({ status: 500 }, 'getOruItemInfoCheckBinPick')
    await scan('Peas')
    await tap('Finalize Bin')
    await reads('An error occurred while getting the item information')
    await answer('OK')
    await list('Peas', 'Honey')
    await tap('Increase', document.querySelector('.quantity')!)
    // Honey went from 4 to 5 before the error and goes to 6 here, so its lookup starts with the
    // tap. Handing the device over during it must not lose the count.
    await handOverDuring('getOruItemInfoCheckBinPick', () => tap('Finalize Bin'))
    expect(held()).toEqual({ Honey: 6, Peas: 24 })
  })

  test('after a pause in the typing, raised counts are looked up again, and no row moves or scrolls', async () => {
    fill({ Honey: [6], Peas: [24], 'Basmati Rice': [16] })
    await startCapping()
    await list('Honey', 'Peas', 'Basmati Rice')
    const rows = listed().map(([name]) => name)
    const page = document.querySelector('.screen:last-child .scroll')!
    // The last scanned item is on top, so the first field, which is skipped, belongs to the rice.
    const [, peas, honey] = document.querySelectorAll<HTMLInputElement>('.quantity input')
    // Leaves out the three lookups of the scans.
    const lookups = () => backEnd.sent('getOruItemInfoCheckBinPick').length - rows.length

    vi.useFakeTimers()
    page.scrollTop = 40
    // From here on something happens every 2000 ms: an entry, a tap into a field and two more
    // entries. As each of them restarts the 3000 ms, nothing is looked up in the 6000 ms.
    await edit(honey!, '95', 0, 1)
    await vi.advanceTimersByTimeAsync(2000)
    peas!.focus()
    await vi.advanceTimersByTimeAsync(2000)
    await edit(peas!, '1', 0, 2)
    await vi.advanceTimersByTimeAsync(2000)
    await edit(peas!, '2')
    expect(lookups()).toBe(0)
    await vi.advanceTimersByTimeAsync(3000)
    vi.useRealTimers()
    // Just one lookup follows, for honey at 95 against 6 in the books. Peas went down from 24 to
    // 12, and a lower count needs none.
    await vi.waitFor(() => expect([lookups(), vm.items.isBusy]).toEqual([1, false]))
    expect([listed().map(([name]) => name), page.scrollTop]).toEqual([rows, 40])
    // In contrast to the lookup after typing, a scan does bring the row to the top and scrolls
    // there.
    await scan('Honey')
    await vi.waitFor(() => expect([listed()[0], page.scrollTop]).toEqual([['Honey', 95], 0]))
    await tap('Finalize Bin')
    await opened('backroomToolStart')
    expect(held()).toEqual({ Honey: 95, Peas: 12, 'Basmati Rice': 16 })
  })

  // The reply is about the 12 that were sent. Listing it as it is would overwrite the 120 entered
  // since, so the newer entry is carried over to the new row.
  test('a quantity typed during a lookup is kept', async () => {
    fill({ Honey: [4] })
    await startCapping()
    await list('Honey')
    const reply = backEnd.hold('getOruItemInfoCheckBinPick')
    vm.items.itemList[0]!.item.displayQuantity = 12
    await scan('Honey')
    await vi.waitFor(() => expect(said('getOruItemInfoCheckBinPick', 'currentUserInputQty')).toBe('12'))
    vm.items.itemList[0]!.item.displayQuantity = 120
    reply()
    await vi.waitFor(() => expect(vm.items.isBusy).toBe(false))
    await tap('Finalize Bin')
    await opened('backroomToolStart')
    expect(held()).toEqual({ Honey: 120 })
  })

  // With an empty list a label is just not an item. Once something is listed, the label of another
  // bin suggests that the associate is moving on, so a dialog reminds them of the open count.
  test('a scanned bin label is not taken for an item, and reminds of items that aren’t saved yet', async () => {
    fill({ Honey: [6] })
    await startCapping()
    await vi.waitFor(() => expect(vm.audit.isOpen).toBe(true))
    broadcast('scanned', bin().barcode)
    await vi.waitFor(() => expect(told()).toBe('Please scan or enter a valid UPC'))
    expect(backEnd.sent('getOruItemInfoCheckBinPick')).toEqual([])
    await list('Honey')
    broadcast('scanned', backEnd.store.bins[1]!.barcode)
    await reads('The items you have scanned have not been saved')
    expect(await answer('OK')).toBe('001/001/001')
  })

  test('handing the device over waits for the label of the last scan, then ends the count', async () => {
    fill({ Peas: [24, 6], Honey: [18, 6] })
    // This makes honey an item that gets a supplier label instead of a pick, in spite of its need
    // of 6.
    itemNamed('Honey').inWhseQty = 1
    $printerSetup.setCurrentSettings({ printer: '00A0F8123456' })
    await startCapping()
    await scan('Peas')
    await reads('PICK')
    // The question about the peas is still open at this point, so it must not keep the scan behind
    // it from finishing.
    await handOverDuring('getOruItemInfoCheckBinPick', () => scan('Honey'))
    expect([backEnd.sent('printLabel').length, backEnd.store.binAudits]).toEqual([1, []])
  })

  // The bin isn't filled here, so it has the three items that the test store starts with.
  test('finalizing an empty list asks before it empties the bin', async () => {
    await startCapping()
    await tap('Finalize Bin')
    expect(await answer('CANCEL')).toBe('Dump Bin')
    expect(bin().items).toHaveLength(3)
    await tap('Finalize Bin')
    await answer('DUMP')
    await opened('backroomToolStart')
    expect(bin().items).toEqual([])
  })

  test('removed and moved items are not part of the count', async () => {
    fill({ Honey: [6], Peas: [24] })
    // The other bin has one already, so the 6 that are moved make 7 there.
    backEnd.store.bins[1]!.items.push({ upc: itemNamed('Honey').upc, quantity: 1, pickQuantity: 0 })
    await startCapping()
    await list('Peas', 'Honey')
    // Honey was scanned last, so the first row is its row. Once it is moved, the same selector
    // finds the peas.
    await tap('More', document.querySelector('.bin-item')!)
    await tap('Move Item')
    await opened('moveItemBinList')
    broadcast('scanned', backEnd.store.bins[1]!.barcode)
    await opened('backroomToolMain')
    await vi.waitFor(() => expect(told()).toBe('Item moved successfully'))
    // The move is in the books at once, before the count is finalized.
    expect([held(), backEnd.store.bins[1]!.items.at(-1)!.quantity]).toEqual([{ Peas: 24 }, 7])
    await tap('More', document.querySelector('.bin-item')!)
    await tap('Remove Item')
    expect(listed()).toEqual([])
  })
})

// The row is still listed after the move, as its outcome is unknown. Finalizing finds out that it
// was recorded, and leaves the honey out of this bin without moving it a second time: the other
// bin has 7, and not 13.
test('an item whose move got no reply is counted in only one bin', async () => {
  fill({ Honey: [6], Peas: [24] })
  const other = backEnd.store.bins[1]!
  other.items = [{ upc: itemNamed('Honey').upc, quantity: 1, pickQuantity: 0 }]
  await startCapping()
  await list('Peas', 'Honey')
  await tap('More', document.querySelector('.bin-item')!)
  await tap('Move Item')
  await opened('moveItemBinList')
  backEnd.spoilNext('unanswered', 'binItem')
  broadcast('scanned', other.barcode)
  await vi.waitFor(() => expect(backEnd.sent('binItem')).toHaveLength(1))
  cancelPendingServiceCalls(true)
  await vi.waitFor(() => expect(told()).toMatch('6 Honey into 001/001/002: this may have been recorded'))
  await screens.back()
  await tap('Finalize Bin')
  await reads('into 001/001/002: this was recorded. It was not recorded again.')
  await answer('OK')
  await opened('backroomToolStart')
  expect([held(), other.items[0]!.quantity]).toEqual([{ Peas: 24 }, 7])
})

describe('picks for the sales floor during a count', () => {
  // Includes the item's name, so that a dialog that is still open for another item doesn't match.
  const pickPopup = (name: string) => reads(new RegExp(`Pick${name}`))

  // Covers three outcomes in a row: 6 of 18 honey are picked and 12 stay, the pick of the peas
  // fails and leaves 24, and all 5 of the rice are picked, which removes its row.
  test('items are offered for picking one after another; the rest of each is counted', async () => {
    fill({ Honey: [18, 6], Peas: [24, 4], 'Basmati Rice': [5, 5] })
    await startCapping()
    await scan('Honey')
    await pickPopup('Honey')
    await scan('Peas', 'Basmati Rice')
    await answer('PICK')
    await vi.waitFor(() => expect(told()).toBe('Partial pick successful'))
    // Peas and rice have been scanned by now, but an item is listed only after its own question is
    // answered.
    expect([said('workUserPick', 'pickQty'), listed()]).toEqual(['6', [['Honey', 12]]])

    await pickPopup('Peas')
    backEnd.spoilNext({ status: 500 }, 'workUserPick')
    await answer('PICK')
    expect(await answer('OK')).toBe('Error')
    await pickPopup('Basmati Rice')
    await answer('PICK')
    await vi.waitFor(() => expect(told()).toBe('Pick Successful'))
    await vi.waitFor(() => expect(vm.items.isBusy).toBe(false))
    expect(listed()).toEqual([
      ['Peas', 24],
      ['Honey', 12],
    ])
  })

  test('a colleague’s pick is noticed, even if the item was scanned again right after its own pick', async () => {
    fill({ Honey: [18, 6] })
    await startCapping()
    await scan('Honey')
    await pickPopup('Honey')
    // Holds the lookup that the pick itself starts to learn the new quantity in the books. The
    // later scan is answered before it, which `isBusy` shows by being false.
    const reply = backEnd.hold('getOruItemInfoCheckBinPick')
    await answer('PICK')
    await vi.waitFor(() => expect(told()).toBe('Partial pick successful'))
    const asked = backEnd.sent('getOruItemInfoCheckBinPick').length
    await scan('Honey')
    await vi.waitFor(() =>
      expect([backEnd.sent('getOruItemInfoCheckBinPick').length, vm.items.isBusy]).toEqual([
        asked + 1,
        false,
      ]),
    )
    reply()
    // The pick left 12 of 18. The late reply must not hide that the books have changed to 5 since.
    bin().items[0]!.quantity = 5
    await tap('Finalize Bin')
    await reads('Honey: 12 before, 5 now, by the books')
  })

  /** Raises the count of the honey above the books. Its lookup has begun when this resolves. */
  async function raiseHoney(changes: object = {}) {
    fill({ Honey: [6], Peas: [24] })
    await startCapping()
    await list('Honey', 'Peas')
    // Changed after the scans, so that a need of the sales floor first shows in the lookup that
    // follows the typing.
    Object.assign(itemNamed('Honey'), changes)
    const [peas, honey] = document.querySelectorAll<HTMLInputElement>('.quantity input')
    const reply = backEnd.hold('getOruItemInfoCheckBinPick')
    // The timers are still fake on return, and the caller has to switch back to real ones.
    vi.useFakeTimers()
    await edit(honey!, '9', 0, 1)
    await vi.advanceTimersByTimeAsync(3000)
    return { peas: peas!, reply }
  }

  // Tapping the field counts as a change, so the reply is dropped and the lookup of the honey is
  // put off again. Each entry for the peas restarts the pause, and the question comes only 3000 ms
  // after the last one.
  test('an item is looked up without a wait over the fields, and no question comes once a field is tapped', async () => {
    const { peas, reply } = await raiseHoney({ onHandQty: 0 })
    expect(waits).toEqual([])
    peas.focus()
    reply()
    await vi.advanceTimersByTimeAsync(2000)
    expect(document.querySelector('.dialog')).toBeNull()
    await edit(peas, '1', 0, 2)
    await edit(peas, '2')
    await vi.advanceTimersByTimeAsync(3000)
    vi.useRealTimers()
    await pickPopup('Honey')
    expect(listed()).toEqual([
      ['Peas', 12],
      ['Honey', 9],
    ])
  })

  // The pause after the typing runs out while the lookup is still unanswered, and finds nothing to
  // look up. The late reply therefore has to start a new pause itself, or the honey would count as
  // raised for good and the list would stay busy.
  test('after a count that was typed during a slow lookup, the screen is free again', async () => {
    const { peas, reply } = await raiseHoney()
    await edit(peas, '12', 0, 2)
    await vi.advanceTimersByTimeAsync(4000)
    reply()
    await vi.advanceTimersByTimeAsync(4000)
    vi.useRealTimers()
    await vi.waitFor(() => expect(vm.items.isBusy).toBe(false))
  })

  test.each(['upc', 'caseUpc'] as const)(
    'an item that was picked completely doesn’t come back by a scan of its %s before that',
    async (barcode) => {
      fill({ Honey: [12, 12], Peas: [24] })
      await startCapping()
      await list('Peas')
      // A second scan of the item's own barcode waits for the first, whereas the case's barcode is
      // looked up beside it. Both replies are held so that the scans are made before the pick.
      // That was scan 3 at the latest, and scans up to 3 no longer list the honey.
      const reply = backEnd.hold('getOruItemInfoCheckBinPick', 2)
      await scan('Honey')
      broadcast('scanned', itemNamed('Honey')[barcode])
      reply()
      await pickPopup('Honey')
      await answer('PICK')
      await vi.waitFor(() => expect([told(), vm.items.isBusy]).toEqual(['Pick Successful', false]))
      expect([listed(), document.querySelector('.dialog')]).toEqual([[['Peas', 24]], null])
      // More of it was found since.
      await scan('Honey')
      await vi.waitFor(() => expect(listed()[0]![0]).toBe('Honey'))
    },
  )

  // Finalizing doesn't wait for the pause. It repeats the lookup that the typing made void as soon
  // as its reply is in, and sends the count only after the question is answered.
  test('who types into the next row during a lookup and finalizes at once is still asked for the pick', async () => {
    const { peas, reply } = await raiseHoney({ onHandQty: 0 })
    vi.useRealTimers()
    await edit(peas, '12', 0, 2)
    await tap('Finalize Bin')
    reply()
    await pickPopup('Honey')
    expect(backEnd.sent('finalizeAudit')).toEqual([])
    await answer('CANCEL')
    await opened('backroomToolStart')
  })

  test('opening another screen closes the pick dialogs, and the items are counted', async () => {
    fill({ Honey: [18, 6], Peas: [24, 4] })
    await startCapping()
    await scan('Honey', 'Peas')
    // Both items need a pick, but the second question waits for the first to close.
    await vi.waitFor(() => expect(document.querySelectorAll('.dialog')).toHaveLength(1))
    // Leaving closes the open dialog without a pick, and the waiting one isn't shown at all. Both
    // items are listed with their full quantities.
    await $stateLoader.go('item-lookup', { upc: 7 })
    await vi.waitFor(() => expect(listed()).toHaveLength(2))
    await screens.back()
    expect(document.querySelector('.dialog')).toBeNull()
    await tap('Finalize Bin')
    await opened('backroomToolStart')
    expect(held()).toEqual({ Honey: 18, Peas: 24 })
  })

  // There may be 18 or 12 left, so the quantity is emptied and the count can't be finalized until
  // somebody enters one.
  test('after a pick without a reply, the item must be counted again', async () => {
    fill({ Honey: [18, 6] })
    await startCapping()
    await scan('Honey')
    await pickPopup('Honey')
    backEnd.spoilNext('unanswered', 'workUserPick')
    await answer('PICK')
    await vi.waitFor(() => expect(backEnd.sent('workUserPick')).toHaveLength(1))
    cancelPendingServiceCalls(true)
    await vi.waitFor(() => expect(listed()).toEqual([['Honey', undefined]]))
    expect(told()).toMatch('6 Honey out of 001/001/001: this may have been recorded')
    await tap('Finalize Bin')
    expect([told(), backEnd.sent('finalizeAudit')]).toEqual(['Please enter a quantity greater than zero', []])
  })

  // Without a need the dialog proposes one case. One tap makes it half a case, or 20 of the 60
  // pounds, and the remaining 40 are shown as 1 case.
  test('the associate can start a pick; bulk items are picked in half cases', async () => {
    fill({ Bananas: [60] })
    await startCapping()
    await list('Bananas')
    await tap('More', document.querySelector('.bin-item')!)
    await tap('Pick Item')
    await reads('Qty (CASE)')
    await tap('Decrease', document.querySelector('.dialog')!)
    await answer('PICK')
    await vi.waitFor(() => expect(listed()).toEqual([['Bananas', 1]]))
    expect([said('workUserPick', 'pickQty'), said('workUserPick', 'currentUserInputQty')]).toEqual([
      '20',
      '60',
    ])
  })

  test('who picks all cases of a bulk item takes what is there, and not a full last case', async () => {
    fill({ Bananas: [61] })
    await startCapping()
    await list('Bananas')
    await tap('More', document.querySelector('.bin-item')!)
    await tap('Pick Item')
    await reads('Qty (CASE)')
    // Goes from the proposed 1 case to 2, which is what the screen shows for 61 pounds. It is
    // therefore converted to 61 and not 80, nothing is left, and the row goes.
    for (let half = 0; half < 2; half++) await tap('Increase', document.querySelector('.dialog')!)
    await answer('PICK')
    await vi.waitFor(() => expect(listed()).toEqual([]))
    expect([said('workUserPick', 'pickQty'), said('workUserPick', 'currentUserInputQty')]).toEqual([
      '61',
      '61',
    ])
  })

  test('no pick is offered for supplier items, or when the count was opened from an item’s count', async () => {
    fill({ Honey: [18, 6] })
    await startCapping({ backState: 'edit-inventory' })
    await list('Honey')
    await tap('Finalize Bin')
    await opened('backroomToolStart')

    // `startCapping` expects a single request to begin, and the first count has sent one already.
    backEnd.requests.length = 0
    itemNamed('Honey').inWhseQty = 1
    await startCapping()
    await scan('Honey')
    await opened('printer-setup', { labelContext: 'supplierInventory' })
    expect(listed()).toEqual([['Honey', 18]])
  })
})

describe('leaving a count', () => {
  test('leaving before the first scan cancels the count, even if it begins only after that', async () => {
    // The count begins in the store only when this reply is released, after the screen was left.
    // It then has to be cancelled, or the bin would stay taken.
    const reply = backEnd.hold('beginAudit')
    backEnd.store.audits = [{ id: '7', status: 'INITIAL' }]
    backEnd.store.precounts = [bin().sgln]
    await startCapping()
    expect(await screens.back()).toBe(true)
    reply()
    await vi.waitFor(() => expect(backEnd.sent('cancelAudit')).toHaveLength(1))
    await vi.waitFor(() => expect(backEnd.store.binAudits).toEqual([]))
    expect(screens.front?.state).toBe('backroomToolStart')
    // No dialog asks about the bin's precount, either.
    expect(document.querySelector('.dialog')).toBeNull()
  })

  test('leaving after a scan always asks; going back later skips the cancelled count', async () => {
    fill({ Honey: [6] })
    await startCapping()
    await list('Honey')
    // Not awaited, because the move to the other screen is decided by the answer to the dialog.
    let isLeft = $stateLoader.go('binningEnterBin', {}, { startsTask: true })
    expect(await answer('No')).toBe('Cancel')
    expect(await isLeft).toBe(false)
    backEnd.spoilNext('silence', 'cancelAudit')
    isLeft = $stateLoader.go('binningEnterBin', {}, { startsTask: true })
    await answer('Yes')
    await vi.waitFor(() => expect(backEnd.sent('cancelAudit')).toHaveLength(1))
    cancelPendingServiceCalls(true)
    // While it is unknown whether the count was cancelled, the associate stays on the screen and
    // keeps the list.
    expect([await isLeft, listed()]).toEqual([false, [['Honey', 6]]])

    void $stateLoader.go('binningEnterBin', {}, { startsTask: true })
    await answer('Yes')
    await opened('binningEnterBin')
    takeInHand({ bin: '001/001/002', sgln: backEnd.store.bins[1]!.sgln })
    await screens.back()
    await opened('backroomToolStart')
    // The second one was needed to cancel again, as the first cancellation got no reply.
    expect(backEnd.sent('beginAudit')).toHaveLength(2)
  })

  test('opening the bin’s picks ends the count, and coming back begins it again', async () => {
    await startCapping()
    await vi.waitFor(() => expect(vm.audit.isOpen).toBe(true))
    // Filled only after the screen has opened, so the one pick can be known only from reading the
    // bin again on return. It is one item with 3 to pick.
    fill({ Honey: [6] })
    bin().items[0]!.pickQuantity = 3
    vm.navToPicks()
    await reads('Scan Items to Pick')
    expect(backEnd.store.binAudits).toEqual([])
    await screens.back()
    await vi.waitFor(() => expect([vm.audit.isOpen, vm.bin.nbrOfPicks]).toEqual([true, 1]))
    expect(said('getBinList', 'SGLN')).toBe(bin().sgln)
  })

  // An error differs from a missing reply here: the associate is told, and then the other screen
  // opens.
  test('the associate can leave even if cancelling the count fails', async () => {
    fill({ Honey: [6] })
    await startCapping()
    await list('Honey')
    backEnd.spoilNext({ status: 500 }, 'cancelAudit')
    void $stateLoader.go('binningEnterBin', {}, { startsTask: true })
    await answer('Yes')
    await reads('An error occurred while canceling the audit')
    await answer('OK')
    await opened('binningEnterBin')
    // The app cancels the audit again later, so that others can count the bin.
    await vi.waitFor(() => expect(backEnd.store.binAudits).toEqual([]))
  })
})

describe('beginning a count', () => {
  test('a bin that somebody else is counting can’t be counted', async () => {
    backEnd.store.binAudits = [{ sgln: bin().sgln, userId: 'tnguyen', auditStartTime: '1' }]
    await startCapping()
    await reads('The audit for this bin is already in progress by tnguyen')
    await answer('OK')
    await opened('backroomToolStart')
    // The count belongs to somebody else, so leaving must not cancel it.
    expect(backEnd.sent('cancelAudit')).toHaveLength(0)
  })

  test('after a cancelled wait "Try Again" begins the count; until then scans are ignored', async () => {
    backEnd.spoilNext('silence', 'beginAudit')
    await startCapping()
    cancelPendingServiceCalls(true)
    await reads('Try Again')
    // Broadcast directly, because `scan` would wait for the count to open. At the end that wait is
    // what shows that "Try Again" worked.
    broadcast('scanned', itemNamed('Honey').upc)
    expect(backEnd.sent('getOruItemInfoCheckBinPick')).toHaveLength(0)
    await tap('Try Again')
    await scan('Honey')
  })

  test('a precounted bin is counted only after the associate agrees to delete its precount', async () => {
    fill({ Honey: [6] })
    backEnd.store.audits = [{ id: '7', status: 'INITIAL' }]
    backEnd.store.precounts = [bin().sgln]
    rememberInventory({ isStoreInAnnualInventory: true, id: '7' })
    await startCapping()
    // The store is in its annual inventory, but the screen was opened without a `view`, so the
    // mode is NORMAL.
    expect([said('beginAudit', 'mode'), said('beginAudit', 'isStoreInAnnualInv')]).toEqual(['NORMAL', 'true'])
    expect(annualInventory()).toMatchObject({
      id: '7',
      isStoreInAnnualInventory: true,
      isAnnualInventoryPrecountEnabled: true,
    })
    expect(await answer('CANCEL')).toBe('Precounted Bin')
    await opened('backroomToolStart')
    expect(backEnd.store.precounts).toHaveLength(1)

    backEnd.requests.length = 0
    await startCapping()
    await answer('CONTINUE')
    await vi.waitFor(() => expect(backEnd.sent('deleteCompletedPreCountAudit')).toHaveLength(1))
    expect(backEnd.store.precounts).toEqual([])
    await list('Honey')
    await tap('Finalize Bin')
    await opened('backroomToolStart')
    // The precount was deleted at the start already, so finalizing doesn't ask for it again.
    expect(said('finalizeAudit', 'deleteCompletedPreCount')).toBe('false')
  })

  test('a bin counted for the annual inventory gets a label', async () => {
    fill({ Honey: [6] })
    addScreen('annualAuditAisleLoc')
    rememberInventory({ isStoreInAnnualInventory: true, isAnnualInventoryPrecountEnabled: true, id: '7' })
    backEnd.store.audits = [{ id: '7', status: 'INITIAL' }]
    appCache().add('printer', '00A0F8123456')
    // The count returns to the screen it was opened from, which is this one and not the start
    // screen.
    await screens.go('annualAuditAisleLoc')
    await startCapping({ binName: '001-001-001', inlsgln: 'L1', view: 'COUNT' })
    expect(['mode', 'locationID', 'eventID'].map((name) => said('beginAudit', name))).toEqual([
      'PRECOUNT',
      'L1',
      '7',
    ])
    await list('Honey')
    backEnd.spoilNext({ status: 500 }, 'finalizeAudit')
    await tap('Finalize Bin')
    await vi.waitFor(() => expect(told()).toBe('Precount Failed'))
    // The store may also refuse the count in a normal reply. The count stays on the screen then.
    backEnd.spoilNext({ body: NOT_TAKEN }, 'finalizeAudit')
    await tap('Finalize Bin')
    // The message is the same as after the first failure, so the second request is awaited before
    // it is checked.
    await vi.waitFor(() => expect(backEnd.sent('finalizeAudit')).toHaveLength(2))
    await vi.waitFor(() => expect(told()).toBe('Precount Failed'))
    expect([listed(), appCache().get('binFinalizeObject')]).toEqual([[['Honey', 6]], undefined])
    await finalizeUnanswered()
    // Stands for the precount that the unanswered attempt left in the store, so the next attempt
    // asks about it first.
    backEnd.store.precounts = [bin().sgln]
    await tap('Finalize Bin')
    expect(await answer('CONTINUE')).toBe('Precounted Bin')
    await opened('annualAuditAisleLoc')
    expect(told()).toBe('Precount complete. Label Printed')
    expect(backEnd.store.precounts).toEqual([bin().sgln])
    expect(appCache().get('binFinalizeObject')).toMatchObject({ mode: 'COUNT', eventID: '7' })

    backEnd.requests.length = 0
    // Without a printer the count still succeeds. Only the message differs, and no print request
    // is sent.
    appCache().remove('printer')
    await startCapping({ binName: '001-001-001', inlsgln: 'L1', view: 'AUDIT' })
    await list('Honey')
    await tap('Finalize Bin')
    await opened('annualAuditAisleLoc')
    expect(told()).toBe('Precount complete. Label Printing Failed')
    expect(backEnd.sent('printrequests')).toEqual([])
  })
})
