/*
 * Drives the screen where an associate lists scanned items and bins them, against a simulated
 * store. Before each test, startBinning enters the store, takes one bin in hand and opens the list
 * for it. Scans then arrive as 'scanned' broadcasts, and the tests read the rows from the
 * controller in vm and the outcome from the requests that the back end received. Replies can be
 * held, failed or lost, which shows what becomes of the list while the result of a request is late
 * or unknown.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { scanner } from '@/core/device/scanner'
import { broadcast } from '@/core/events'
import { cancelPendingServiceCalls } from '@/core/overlays/loading'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { takeInHand } from '@/shared/bins/bin-selection'
import { answer, backEnd, edit, enterStore, front, open, opened, reads, tap, told } from '@/tests/test-kit'
import { itemNamed } from '@/tests/test-steps'
import type { BinningMainController } from './binning-main.controller'

/**
 * Eleven digits, without the check digit. Where the app drops the leading zero, the expectations
 * below have ten digits, such as 1234567890 for item-lookup.
 */
const OATS = '01234567890'
const NOODLES = '07092010378'
const HONEY = '07092012022'
const DEPARTMENTS = 'sales-floor-tool.activities-dept-list'

/**
 * Tests that open the list a second time must assign the new controller here, because the helpers
 * below read vm at each call.
 */
let vm: ReturnType<typeof front<typeof BinningMainController>>

async function startBinning(changes = {}) {
  await enterStore(changes)
  await open('binningEnterBin')
  const { sgln } = backEnd.store.bins[2]!
  // The bin in hand must match the sgln of the screen. With another bin in hand, going back to the
  // list ends at binningEnterBin, as a test below shows.
  takeInHand({ bin: '001/001/003', sgln })
  vm = await open<typeof BinningMainController>('binningMain', { sgln })
}

/**
 * Quantities are shown as the row holds them: a string such as '6' after one scan, a number such
 * as 24 once the app has added to it.
 */
const listed = () => vm.itemList.map(({ item }) => [item.description, item.displayQuantity])
/**
 * Counts attempts, not successes: a request that failed or got no reply is included, too.
 */
const binned = () => backEnd.sent('binItem').map(({ body }) => body)

/**
 * Returns as soon as the forcedIntoBin request is sent, so a row or dialog that follows from its
 * reply may still be to come.
 */
async function scan(upc: string) {
  const before = backEnd.sent('forcedIntoBin').length
  broadcast('scanned', upc)
  await vi.waitFor(() => expect(backEnd.sent('forcedIntoBin')).toHaveLength(before + 1))
}

/**
 * Waits after each scan until the first row is another object, which works even for the same item
 * twice in a row. It would time out if a scan added no row, so such tests call scan instead.
 */
async function list(...upcs: string[]) {
  for (const upc of upcs) {
    const former = vm.itemList[0]
    await scan(upc)
    await vi.waitFor(() => expect(vm.itemList[0]).not.toBe(former))
  }
}

beforeEach(() => startBinning())

test('a scan adds to the quantity that the associate entered, and moves the item to the top', async () => {
  await list(OATS, HONEY, OATS)
  // Oats come 12 per scan, so two scans make 24. Honey was scanned once and keeps its string.
  expect(listed()).toEqual([
    ['Rolled Oats Wholegrain', 24],
    ['Honey', '6'],
  ])
  // An emptied field counts as 0, so the next scan gives 0 + 12 = 12. Honey comes 6 per scan, so
  // the 7 becomes 13.
  vm.itemList[0]!.item.displayQuantity = ''
  vm.itemList[1]!.item.displayQuantity = '7'
  await list(OATS, HONEY)
  expect(listed()).toEqual([
    ['Honey', 13],
    ['Rolled Oats Wholegrain', 12],
  ])
})

test('a weighed item takes decimals, and an item that is sold in pieces refuses them', async () => {
  await list(HONEY, '21234500000')
  // Place 0 is the beef, which was scanned last, and place 1 the honey. The range covers the whole
  // value, so the new quantity replaces it.
  const enter = async (place: number, quantity: string) => {
    const field = document.querySelectorAll<HTMLInputElement>('.quantity input')[place]!
    await edit(field, quantity, 0, field.value.length)
  }
  // Only this keypad has a decimal sign on every phone.
  expect(document.querySelector('.quantity input')!.getAttribute('inputmode')).toBe('decimal')
  const reply = backEnd.hold('GetProductOffering')
  await enter(0, '12,35')
  await enter(1, '12,35')
  // Until it is known which item is weighed, the tap waits.
  const binning = vm.finalizeBin()
  expect(told()).toBeUndefined()
  // Awaiting finalizeBin before this line would never end, because it waits for this very reply.
  reply()
  await binning
  expect(listed()[0]).toEqual(['Ground Beef Lean', 12.35])
  // One invalid row stops the whole list: 12.35 is fine for the beef, but nothing is sent, because
  // honey is sold in pieces.
  expect([told(), binned()]).toEqual(['Invalid Quantity: 12.35\nPieces are whole numbers', []])
  await enter(0, '12000.35')
  await vm.finalizeBin()
  expect(told()).toBe('Invalid Quantity: 12000.35\nMaximum: 9999')
  await enter(0, '12.35')
  await enter(1, '6')
  await vm.finalizeBin()
  // The closing < makes sure that the quantity ends there, without further digits.
  expect(binned()[0]).toMatch('binningQty>12.35<')
  expect(listed()).toEqual([])
})

test('more of a weighed item adds to the weight that was typed just before', async () => {
  // With 1 per scan, the second scan has to give 12.35 + 1 = 13.35. A shelf capacity of 0 avoids
  // the offer to stock the item.
  Object.assign(itemNamed('Ground Beef Lean'), { casePackQty: 1, shelfCapacityQty: 0 })
  await list('21234500000')
  const reply = backEnd.hold('GetProductOffering')
  const field = document.querySelector<HTMLInputElement>('.quantity input')!
  await edit(field, '12.35', 0, field.value.length)
  // This must be scan, which doesn't wait for the row. With list, the test could get stuck here
  // before it releases the reply.
  await scan('21234500000')
  await reads('Loading')
  reply()
  await vi.waitFor(() => expect([told(), listed()]).toEqual([undefined, [['Ground Beef Lean', 13.35]]]))
})

test('an item without a quantity is neither moved nor binned', async () => {
  await list(OATS)
  vm.itemList[0]!.item.displayQuantity = ''
  // The third action moves the item to another bin.
  vm.actions(vm.itemList[0]!)[2]!.onTap()
  await vi.waitFor(() => expect(told()).toBe('Please enter a quantity greater than zero'))
  await vm.finalizeBin()
  expect(binned()).toEqual([])
  expect(listed()).toHaveLength(1)
})

test('an item that the sales floor has room for is listed only if the associate doesn’t stock it', async () => {
  // No row appears before the question is answered, so list can't be used here.
  await scan(NOODLES)
  expect(await answer('Yes')).toBe('Item can be stocked')
  expect(listed()).toEqual([])
  await scan(NOODLES)
  await answer('No')
  await vi.waitFor(() => expect(listed()).toEqual([['Mac & Cheese', '24']]))
  void vm.finalizeBin()
  await opened('binningEnterBin')
  // A single request shows that the first scan, which was answered with Yes, was not binned.
  expect(binned()).toEqual([expect.stringContaining('<ns:forcedIntoBin>false<')])
})

test('leaving asks every time, until the items are binned or given up', async () => {
  await list(OATS)
  // Just one failure is prepared, so the first Yes ends in an error and the second one succeeds.
  // Both attempts count, which makes two requests.
  backEnd.spoilNext({ status: 500 }, 'binItem')
  void screens.back()
  expect(await answer('Yes')).toBe('Bin')
  expect(await answer('OK')).toBe('Error')
  expect(listed()).toHaveLength(1)
  void screens.back()
  await answer('Yes')
  await opened('binningEnterBin')
  expect(binned()).toHaveLength(2)

  vm = await open('binningMain', { sgln: backEnd.store.bins[2]!.sgln })
  await list(HONEY)
  void screens.back()
  await answer('No')
  await opened('binningEnterBin')
  // Still the two requests from before: the honey was given up without being sent.
  expect(binned()).toHaveLength(2)
})

test('the next task opens after the items have been binned', async () => {
  await list(OATS)
  void $stateLoader.go(DEPARTMENTS, {}, { startsTask: true })
  await answer('Yes')
  await opened(DEPARTMENTS)
  // One step back skips the finished list and ends where a new bin is entered.
  await screens.back()
  await opened('binningEnterBin')
  expect(binned()).toHaveLength(1)
})

test('opening another tool from an item’s details asks about the listed items, too', async () => {
  await list(OATS)
  vm.actions(vm.itemList[0]!)[1]!.onTap()
  await opened('item-lookup')
  void $stateLoader.go('backroomToolStart', {}, { startsTask: true })
  // This has to come before the Yes, which is what sends the request.
  backEnd.spoilNext({ status: 500 }, 'binItem')
  expect(await answer('Yes')).toBe('Bin')
  expect(await answer('OK')).toBe('Error')
  // The failed binning has stopped the navigation, so one step back from the details shows the
  // list with its quantity untouched.
  await screens.back()
  expect(listed()).toEqual([['Rolled Oats Wholegrain', '12']])
  await $stateLoader.go('item-lookup', { upc: OATS })
  void $stateLoader.go('backroomToolStart', {}, { startsTask: true })
  await answer('Yes')
  await opened('backroomToolStart')
  expect(binned()).toHaveLength(2)
})

test('scans are ignored while the items are being binned', async () => {
  await list(OATS)
  backEnd.spoilNext('silence', 'binItem')
  void vm.finalizeBin()
  await vi.waitFor(() => expect(binned()).toHaveLength(1))
  // Counts requests of all kinds, because an accepted scan would send forcedIntoBin, not binItem.
  const sent = backEnd.requests.length
  scanner.scanReceived(OATS, 'LABEL-TYPE-UPCA')
  expect(backEnd.requests).toHaveLength(sent)
  // Ends the wait for the silent server. After that, scans count again.
  cancelPendingServiceCalls(true)
  await vi.waitFor(() => expect(told()).toMatch('001/001/003: this may have been recorded'))
  // The appended 5 is the check digit of the UPC-A label. The scan still finds the listed oats,
  // and 12 + 12 makes 24.
  scanner.scanReceived(`${OATS}5`, 'LABEL-TYPE-UPCA')
  await vi.waitFor(() => expect(listed()).toEqual([['Rolled Oats Wholegrain', 24]]))
})

test('a typed 0 is accepted, and none of the item is binned', async () => {
  backEnd.store.bins[2]!.items = []
  await list(OATS, HONEY)
  // The first field belongs to the honey, which was scanned last, so just the 12 oats reach the
  // bin. An empty field would be refused, but 0 is a valid entry.
  const [field] = document.querySelectorAll<HTMLInputElement>('.quantity input')
  await edit(field!, '0', 0, 9)
  field!.dispatchEvent(new Event('blur'))
  await tap('Finalize')
  await opened('binningEnterBin')
  expect(backEnd.store.bins[2]!.items.map(({ quantity }) => quantity)).toEqual([12])
})

// Two kinds of lost reply are used here. With 'unanswered' the server records the items and just
// the reply is missing; with 'silence' nothing is recorded. At first the app can't tell them apart
// and says that the change may have been recorded, so the next action has to settle it.
describe('items binned by a request without a reply', () => {
  // Without this, the app would offer to stock the items on the sales floor.
  beforeEach(() => backEnd.store.items.forEach((item) => (item.shelfCapacityQty = 0)))

  // Leaves the items on the list although the bin has them already. The bin is emptied first, so
  // that what it holds afterwards comes from the test's own requests.
  async function binUnanswered(...upcs: string[]) {
    backEnd.store.bins[2]!.items = []
    await list(...upcs)
    backEnd.spoilNext('unanswered', 'binItem')
    void vm.finalizeBin()
    await vi.waitFor(() => expect(binned()).toHaveLength(1))
    cancelPendingServiceCalls(true)
    await vi.waitFor(() => expect(told()).toMatch('may have been recorded'))
  }

  /** How many of the oats the bin holds. */
  const held = (place = 2) => backEnd.store.bins[place]!.items.find(({ upc }) => upc === OATS)?.quantity

  // Both ways raise the oats from 12 to 24: one scans 12 more, the other types the new total. The
  // second request must carry just the difference, since the bin then holds 12 + 12 = 24. The
  // honey is unchanged and left out.
  test.each([
    ['scanned', () => list(OATS)],
    ['typed', () => void (vm.itemList[0]!.item.displayQuantity = '24')],
  ])('only what was %s since then is binned', async (_, addMore) => {
    await binUnanswered(HONEY, OATS)
    await addMore()
    void vm.finalizeBin()
    await opened('binningEnterBin')
    expect([binned().length, held()]).toEqual([2, 24])
    expect(binned()[1]).not.toContain('7092012022')
  })

  test('a request that never arrived is not mistaken for a colleague’s binning', async () => {
    backEnd.store.bins[2]!.items = []
    await list(OATS, OATS, OATS)
    backEnd.spoilNext('silence', 'binItem')
    void vm.finalizeBin()
    await vi.waitFor(() => expect(binned()).toHaveLength(1))
    cancelPendingServiceCalls(true)
    await vi.waitFor(() => expect(told()).toMatch('36 Rolled Oats Wholegrain into 001/001/003: this may'))
    // The 5 fits neither outcome: 0 would mean that nothing was recorded, 36 that all three scans
    // were. So the app asks, and recording again gives 5 + 36 = 41.
    backEnd.store.bins[2]!.items = [{ upc: OATS, quantity: 5, pickQuantity: 0 }]
    void vm.finalizeBin()
    await reads('it was 0 and should be 36 with your change, but it is 5 now')
    await answer('Record it again')
    await opened('binningEnterBin')
    expect(held()).toBe(41)
  })

  test('if nobody knows what was recorded, one question covers all items', async () => {
    backEnd.store.bins[2]!.items = []
    await list(HONEY, OATS)
    backEnd.spoilNext('silence', 'binItem')
    void vm.finalizeBin()
    await vi.waitFor(() => expect(binned()).toHaveLength(1))
    cancelPendingServiceCalls(true)
    await vi.waitFor(() => expect(told()).toMatch('2 Items into 001/001/003: this may'))
    void vm.finalizeBin()
    // The (+1) stands for the honey, so a single answer sends both items again.
    expect(await answer('Record it again')).toBe('12 Rolled Oats Wholegrain into 001/001/003 (+1)')
    await opened('binningEnterBin')
    expect([binned().length, held()]).toEqual([2, 12])
  })

  test('the item can’t be moved to another bin as well', async () => {
    await binUnanswered(OATS)
    // The oats are in bin 001/001/003 already, so a move would count them twice. The row is
    // dropped instead, and the list stays in front.
    vm.actions(vm.itemList[0]!)[2]!.onTap()
    await reads('into 001/001/003: this was recorded. This move was not made.')
    await answer('OK')
    expect([screens.front?.state, listed()]).toEqual(['binningMain', []])
  })

  test('scanning the item again after cancelling the list tells that it was recorded', async () => {
    await binUnanswered(OATS)
    void vm.cancelBin()
    await reads('Wholegrain into 001/001/003: this may have been recorded. Are you sure you want to cancel?')
    await answer('Yes')
    await opened('binningEnterBin')
    vm = await open('binningMain', { sgln: backEnd.store.bins[2]!.sgln })
    // The doubt outlives the cancelled list: this scan is taken for a repetition of what was
    // recorded, and adds no row.
    await scan(OATS)
    await reads('into 001/001/003: this was recorded. This scan does not count.')
    await answer('OK')
    await vi.waitFor(() => expect(document.querySelector('.dialog')).toBeNull())
    expect(listed()).toEqual([])
    // The message appears only once: the next scan counts as more of the item.
    await list(OATS)
    expect(listed()).toHaveLength(1)
  })

  describe('after a move without a reply', () => {
    let before: number

    beforeEach(async () => {
      await list(OATS)
      // Read before the move, because this bin isn't emptied and its former oats have to be
      // subtracted.
      before = held(0)!
      vm.actions(vm.itemList[0]!)[2]!.onTap()
      await opened('moveItemBinList')
      backEnd.spoilNext('unanswered', 'binItem')
      broadcast('scanned', 'B001001001')
      await vi.waitFor(() => expect(binned()).toHaveLength(1))
      cancelPendingServiceCalls(true)
      await vi.waitFor(() => expect(told()).toMatch('may have been recorded'))
      // Returns to the list, from which the oats can still be finalized although bin 001/001/001
      // has recorded them.
      await screens.back()
    })

    test('the item is in one bin, once', async () => {
      void vm.finalizeBin()
      await reads('into 001/001/001: this was recorded. It was not recorded again.')
      await answer('OK')
      await opened('binningEnterBin')
      // One request in all: finalizing finds the move recorded and sends nothing for the bin in
      // hand.
      expect([binned().length, held(0)]).toEqual([1, before + 12])
    })

    test('scanning the item for another bin after cancelling the list tells where it is', async () => {
      void vm.cancelBin()
      await answer('Yes')
      await opened('binningEnterBin')
      const { sgln } = backEnd.store.bins[1]!
      takeInHand({ bin: '001/001/002', sgln })
      vm = await open('binningMain', { sgln })
      await scan(OATS)
      await reads('into 001/001/001: this was recorded.')
      // Unlike a repeated scan for the same bin, this one is listed in spite of the message.
      expect(listed()).toHaveLength(1)
    })
  })
})

test('going back skips the list if another bin has been taken in hand', async () => {
  await $stateLoader.go('item-lookup', { upc: OATS })
  takeInHand({ bin: '001/001/001', sgln: backEnd.store.bins[0]!.sgln })
  await $stateLoader.go('backroomToolStart')
  // Two steps back would be the list, but it belongs to bin 001/001/003, which is no longer in
  // hand.
  await screens.back(2)
  await opened('binningEnterBin')
})

test('labels can be printed from the list, which is unchanged afterwards', async () => {
  await list(OATS)
  // Pins down the order on which the other tests rely when they pick an action by its index:
  // print, details, move.
  const [print, details, ...rest] = vm.actions(vm.itemList[0]!)
  expect(rest).toHaveLength(1)
  print!.onTap()
  await opened('printer-setup', { labelContext: 'item', labelId: '123456' })
  await screens.back()
  details!.onTap()
  await opened('item-lookup', { upc: '1234567890' })
  await screens.back()
  expect(listed()).toHaveLength(1)
  // Changes the settings object in place. With autoPrint on, the next scan prints its label
  // without a tap.
  Object.assign($printerSetup.getCurrentSettings(), {
    printer: '00A0F8123456',
    labels: { items: { code: 'm', description: 'USE BY LABEL' } },
    autoPrint: true,
  })
  await list(OATS)
  await vi.waitFor(() => expect(backEnd.sent('printLabel')).toHaveLength(1))
})
