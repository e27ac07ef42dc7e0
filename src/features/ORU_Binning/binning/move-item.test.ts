/*
 * Sets up an item in the first three bins, opens the list of bins to move it to, and compares the
 * quantities in the store with those expected after a scan, a tap or a failure. bins[1] is where
 * the item comes from and bins[2] the usual target. The state passed to startMoving names the
 * screen that the list is opened from, and the tests differ by it: from binningMain the item is
 * only put into a bin, from backroomToolMain it is also taken out of one.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { broadcast, on } from '@/core/events'
import { cancelPendingServiceCalls } from '@/core/overlays/loading'
import { screens } from '@/core/screens/screens'
import { rememberInventory } from '@/shared/annual-inventory'
import { binSelectionOf } from '@/shared/bins/bin-selection'
import type { ItemToMove } from '@/shared/bins/move-item'
import { addScreen, answer, backEnd, enterStore, front, open, opened, tap, told } from '@/test-kit'
import type { MoveItemBinListController } from './move-item-bin-list.controller'

let vm: ReturnType<typeof front<typeof MoveItemBinListController>>
const moved = vi.fn()
on('itemMovedSuccess', moved)

/** The item lies in the first three bins of the store; the second one is in hand. */
async function startMoving(fromState: ItemToMove['fromState'], changes = {}) {
  await enterStore(changes)
  // Screens stay registered from one test to the next, so each is added only the first time it is
  // needed.
  if (!addedScreens.has(fromState)) addScreen(fromState)
  addedScreens.add(fromState)
  await screens.go(fromState)
  const { items, bins } = backEnd.store
  const [item] = items
  const places = bins.slice(0, 3)
  // bins[0] is left out because it has the item from the start.
  for (const bin of places.slice(1)) bin.items.push({ upc: item!.upc, quantity: 12, pickQuantity: 0 })
  vm = await open('moveItemBinList', {
    binListObject: {
      binList: [...places, { aisle: '9', rack: '9', slot: '9' }],
      item: { item },
      fromSgln: `${places[1]!.sgln} `,
      qty: 6,
      fromState,
    },
  })
  // Cleared last, so that only broadcasts made by the test itself are counted.
  moved.mockClear()
}
/**
 * Declared below startMoving, but set by the time the first beforeEach calls it.
 */
const addedScreens = new Set<string>()

const shown = () => vm.totalBinList.map((listed) => binSelectionOf(listed)!.bin)
const scanBin = (place: number) => broadcast('scanned', backEnd.store.bins[place]!.barcode)
/** The usage log of an earlier test may still arrive. */
const sent = () =>
  backEnd.requests
    .map(({ url }) => url.split('/').pop()!.split('?')[0])
    .filter((operation) => operation !== 'collector')
    .slice(-2)
/**
 * Undefined means that the bin doesn't list the item at all, which is how a completed removal
 * shows.
 */
const holds = (place: number) =>
  backEnd.store.bins[place]!.items.find(({ upc }) => upc === backEnd.store.items[0]!.upc)?.quantity

/**
 * Sets both sides: the app remembers that precounts are enabled, and the store lists the bins that
 * have one.
 */
const duringPrecount = (...places: number[]) => {
  rememberInventory({ isStoreInAnnualInventory: true, isAnnualInventoryPrecountEnabled: true, id: '1' })
  backEnd.store.precounts = places.map((place) => backEnd.store.bins[place]!.sgln)
}

describe('from a list that is not binned yet', () => {
  beforeEach(() => startMoving('binningMain'))

  test('the item goes into a listed bin whose label is scanned, and leaves no other', async () => {
    expect(shown()).toEqual(['001/001/001', '001/001/003', '009/009/009'])
    broadcast('scanned', '12345')
    expect(told()).toBe('12345 is not a valid bin.')
    scanBin(1)
    await vi.waitFor(() => expect(told()).toBe('Please scan a bin in the list'))
    duringPrecount(2)
    scanBin(2)
    await opened('binningMain')
    // Only the last two operations are compared: the search for the label, then the binning, with
    // no removal.
    expect(sent()).toEqual(['getBinList', 'binItem'])
    // bins[2] is expected to go from 12 to 18 by the 6 moved, while bins[1] keeps its 12.
    expect([holds(1), holds(2)]).toEqual([12, 18])
    expect(moved).toHaveBeenCalledOnce()
  })

  test('nobody leaves while the item is on its way; what was not moved stays where it is', async () => {
    backEnd.spoilNext('silence', 'binItem')
    scanBin(2)
    await vi.waitFor(() => expect(sent()).toEqual(['getBinList', 'binItem']))
    // Going back is expected to be refused until the request has ended; after the cancellation it
    // is allowed again.
    expect(await screens.back()).toBe(false)
    cancelPendingServiceCalls(true)
    await answer('OK')
    expect(moved).not.toHaveBeenCalled()
    expect(await screens.back()).toBe(true)
  })
})

describe('from a bin that is capped', () => {
  beforeEach(() => startMoving('backroomToolMain'))

  test('the item is taken out once, however often it takes to put it into the other bin', async () => {
    // The removal is refused first, so the bin should still hold its 12 when the next scan tries
    // again.
    backEnd.spoilNext({ status: 500 }, 'removeItemFromBin')
    scanBin(2)
    await answer('OK')
    expect(holds(1)).toBe(12)
    backEnd.spoilNext({ status: 500 }, 'binItem')
    scanBin(2)
    await answer('OK')
    expect([holds(1), holds(2)]).toEqual([undefined, 12])
    // The parameters are kept so that the list can be reopened with the same objects. What the
    // first visit recorded about the removal has to be found through them.
    const { params } = screens.front!
    await screens.back()
    await open('moveItemBinList', params)
    scanBin(2)
    await opened('backroomToolMain')
    // Two requests: the refused one and the one that worked. The scan after reopening the list
    // should add no third.
    expect(backEnd.sent('removeItemFromBin')).toHaveLength(2)
    expect(holds(2)).toBe(18)
  })

  test('what got no answer but came about is not done twice', async () => {
    const { items, bins } = backEnd.store
    const { upc } = items[0]!
    backEnd.spoilNext({ status: -1 }, 'removeItemFromBin')
    scanBin(2)
    await answer('OK')
    // Emptying the bin by hand plays the part of a removal that took effect although its reply was
    // lost.
    bins[1]!.items = []
    backEnd.spoilNext({ status: -1 }, 'binItem')
    scanBin(2)
    await vi.waitFor(() => expect(backEnd.sent('binItem')).toHaveLength(1))
    await answer('OK')
    // Likewise 18 is the former 12 plus the 6 moved, as if the unanswered binning had arrived.
    bins[2]!.items = [{ upc, quantity: 18, pickQuantity: 0 }]
    scanBin(2)
    await opened('backroomToolMain')
    expect([backEnd.sent('removeItemFromBin'), backEnd.sent('binItem')].map(({ length }) => length)).toEqual([
      1, 1,
    ])
  })

  test('the associate is asked before a precounted bin gets the item, and its precount goes', async () => {
    duringPrecount(2)
    scanBin(2)
    // CANCEL must come before any change, so bins[1] is expected to keep its 12.
    expect(await answer('CANCEL')).toBe('Move to Precounted Bin')
    expect(holds(1)).toBe(12)
    scanBin(2)
    await answer('MOVE')
    await opened('backroomToolMain')
    // The screen may open before the request to delete the precount is sent, so this waits.
    await vi.waitFor(() => expect(backEnd.sent('deleteCompletedPreCountAudit')).toHaveLength(1))
    expect([holds(1), holds(2), backEnd.store.precounts]).toEqual([undefined, 18, []])
  })
})

describe('a bin that is gone is deleted from the list', () => {
  beforeEach(() => startMoving('binningMain'))

  const deleteFirst = async (button: string) => {
    await tap('More')
    await tap('Delete Bin')
    return answer(button)
  }

  test('once the associate has agreed and the store has done so', async () => {
    backEnd.spoilNext({ status: 500 }, 'ALDeleteBin')
    expect(await deleteFirst('DELETE')).toBe('Delete Bin')
    await vi.waitFor(() => expect(told()).toBe('An error occurred while deleting bin 001/001/001.'))
    expect(shown()).toHaveLength(3)
    await deleteFirst('DELETE')
    await vi.waitFor(() => expect(told()).toBe('Bin 001/001/001 has been successfully deleted'))
    expect(shown()).toEqual(['001/001/003', '009/009/009'])
  })

  test('with its precount: whoever gives that up keeps the bin, a failure does not', async () => {
    duringPrecount(0)
    const { sgln } = backEnd.store.bins[0]!
    // Built from the sgln of bins[0], so that only the request for this bin's precount is spoiled.
    const deletion = `taskdelete/BIN?islegacy=true&location=${sgln}`
    backEnd.spoilNext('silence', deletion)
    expect(await deleteFirst('DELETE')).toBe('Precounted Bin')
    await vi.waitFor(() => expect(backEnd.sent(deletion)).toHaveLength(1))
    cancelPendingServiceCalls(true)
    // The silent request was cancelled, so the bin must still be listed for this second try; no
    // deletion of the bin may have been sent by then.
    await deleteFirst('CANCEL')
    expect(backEnd.sent('ALDeleteBin')).toHaveLength(0)
    // Unlike the cancellation, an error from the store is expected not to keep the bin.
    backEnd.spoilNext({ status: 500 }, deletion)
    await deleteFirst('DELETE')
    await vi.waitFor(() => expect(shown()).toHaveLength(2))
    expect(backEnd.sent('deleteCompletedPreCountAudit')).toHaveLength(1)
    expect(backEnd.store.bins.some((bin) => bin.sgln === sgln)).toBe(false)
  })
})

test('abroad a tap chooses the bin, and scans are refused; a place without a number is no bin', async () => {
  await startMoving('binningMain', { country: 'MX' })
  scanBin(2)
  vm.selectedBin(binSelectionOf(vm.totalBinList[2]!)!)
  expect(told()).toBe('Please scan a bin in the list')
  vm.selectedBin(binSelectionOf(vm.totalBinList[1]!)!)
  await opened('binningMain')
  // A getBinList before binItem would show up here, so this also checks that the scan started no
  // search.
  expect(sent()).toEqual(['binItem'])
})
