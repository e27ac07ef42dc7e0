/*
 * Moves an item between bins of the test store and checks what each bin holds afterwards, also
 * when requests fail, get no reply or are cancelled. bins[1] is the bin the item leaves, and
 * bins[2] is the usual target; both start with 12, and 6 are moved, so a finished move leaves 18
 * in the target. startMoving must run first in each test, as it fills the store and sets the
 * shared vm that the helpers read. Its isInHand argument decides whether the item also has to be
 * taken out of bins[1].
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { hardwareKey } from '@/core/device/hardware-key'
import { broadcast, on } from '@/core/events'
import { waits } from '@/core/overlays/layers'
import { cancelPendingServiceCalls } from '@/core/overlays/loading'
import { screens } from '@/core/screens/screens'
import { user } from '@/core/user'
import { rememberInventory } from '@/shared/annual-inventory'
import { binSelectionOf } from '@/shared/bins/bin-selection'
import {
  addScreen,
  answer,
  backEnd,
  enterStore,
  front,
  handOverDuring,
  open,
  opened,
  reads,
  tap,
  told,
} from '@/tests/test-kit'
import type { MoveItemBinListController } from './move-item-bin-list.controller'

let vm: ReturnType<typeof front<typeof MoveItemBinListController>>
const moved = vi.fn()
// The listener is registered once for all tests, so startMoving clears the calls that earlier
// tests left.
on('itemMovedSuccess', moved)
addScreen('settings')

/**
 * Each call builds a new object, so the list and the item being moved share no entry and can be
 * matched only by upc. Messages are checked for the description Oats.
 */
const entry = () => ({ item: { ...backEnd.store.items[0]!, description: 'Oats' } })

/** The item is in the first three bins of the store, and is moved out of the second one. */
async function startMoving(isInHand: boolean, changes = {}) {
  await enterStore(changes)
  await screens.go('settings')
  const { items, bins } = backEnd.store
  const places = bins.slice(0, 3)
  let entries = [entry()]
  for (const { items: held } of places.slice(1))
    held.push({ upc: items[0]!.upc, quantity: 12, pickQuantity: 0 })
  vm = await open('moveItemBinList', {
    binListObject: {
      binList: [...places.map((bin) => ({ ...bin, qty: 12 })), { aisle: '9', rack: '9', slot: '9' }],
      item: entry(),
      list: {
        bin: { bin: '001/001/002', sgln: places[1]!.sgln },
        isCount: isInHand,
        // Read through a function, so that the controller sees the empty list after recount has
        // replaced it.
        entries: () => entries,
        countOf: () => 6,
        // Emptying the list stands for the item having left it, which is how the controller tells
        // a move made earlier from one that failed.
        recount: () => (entries = []),
        movedTo: new Set(),
      },
      qty: 6,
      asksAboutPrecount: isInHand,
    },
  })
  moved.mockClear()
}

const shown = () => vm.totalBinList.map((listed) => binSelectionOf(listed)!.bin)
const scanBin = (place: number) => broadcast('scanned', backEnd.store.bins[place]!.barcode)
/**
 * Counts the requests that were sent, including those that failed or got no reply.
 */
const sent = (operation: string) => backEnd.sent(operation).length
const holds = (place: number) =>
  backEnd.store.bins[place]!.items.find(({ upc }) => upc === backEnd.store.items[0]!.upc)?.quantity

/**
 * Changes the store's records only. The app hasn't been told about the precounts, so it has to ask
 * before it can know of them.
 */
const duringPrecount = (...places: number[]) => {
  backEnd.store.audits = [{ id: '1', status: 'INITIAL' }]
  backEnd.store.precounts = places.map((place) => backEnd.store.bins[place]!.sgln)
}

describe('moving an item that is not binned yet', () => {
  beforeEach(() => startMoving(false))

  test('scanning the label of a listed bin puts the item there and takes it out of no other bin', async () => {
    // 001/001/002 is missing because the item comes from there. The entry without an sgln stays,
    // its numbers padded to three digits.
    expect(shown()).toEqual(['001/001/001', '001/001/003', '009/009/009'])
    broadcast('scanned', '12345')
    // No wait is needed, since a label of the wrong form is refused before any request.
    expect(told()).toBe('12345 is not a valid bin.')
    scanBin(1)
    await vi.waitFor(() => expect(told()).toBe('Please scan a bin in the list'))
    // The target is precounted, yet no question is expected, because this list was opened with
    // asksAboutPrecount off.
    duringPrecount(2)
    scanBin(2)
    await opened('settings')
    // Nothing is removed from bins[1], which keeps its 12, and bins[2] goes from 12 to 18.
    expect([sent('removeItemFromBin'), holds(1), holds(2)]).toEqual([0, 12, 18])
    expect(moved).toHaveBeenCalledOnce()
  })

  test('after a request that never arrived, a later try moves the item', async () => {
    // With 'silence' the store never carries out the request; with 'unanswered', used further
    // down, it does and only the reply is missing.
    backEnd.spoilNext('silence', 'binItem')
    scanBin(2)
    await vi.waitFor(() => expect(sent('binItem')).toBe(1))
    cancelPendingServiceCalls(true)
    await vi.waitFor(() => expect(told()).toMatch(/^6 Oats into 001\/001\/003: this may/))
    // Only Date is faked: the clock jumps ahead by 41 seconds, while real timers keep running so
    // that opened can still wait.
    vi.useFakeTimers({ now: Date.now() + 41_000, toFake: ['Date'] })
    scanBin(2)
    await opened('settings')
    vi.useRealTimers()
    // Two requests but only 6 more items, since the first one never took effect.
    expect([sent('binItem'), holds(2)]).toEqual([2, 18])
  })
})

describe('moving an item out of a bin being counted', () => {
  beforeEach(() => startMoving(true))

  test('if the other bin refuses the item, it is put back', async () => {
    // The removal comes first, so when it fails, nothing has changed and bins[1] still has its 12.
    backEnd.spoilNext({ status: 500 }, 'removeItemFromBin')
    scanBin(2)
    await reads('An error occurred while removing the item from the bin')
    await answer('OK')
    expect(holds(1)).toBe(12)
    // Only one binItem request is spoiled. The next one, which puts the item back into bins[1],
    // goes through and restores the 12.
    backEnd.spoilNext({ status: 500 }, 'binItem')
    scanBin(2)
    await reads('An error occurred while adding the item to the bin')
    await answer('OK')
    expect([holds(1), holds(2)]).toEqual([12, 12])
    scanBin(2)
    await opened('settings')
    expect([holds(1), holds(2)]).toEqual([undefined, 18])
  })

  test('if no bin accepts the item, a message names it, and the next try only puts it into a bin', async () => {
    // Two failures are needed: the first refuses the item in the target, the second refuses to
    // take it back into bins[1].
    backEnd.spoilNext({ status: 500 }, 'binItem')
    backEnd.spoilNext({ status: 500 }, 'binItem')
    scanBin(2)
    await reads('no bin has it now: Oats')
    await answer('OK')
    expect([holds(1), holds(2)]).toEqual([undefined, 12])
    scanBin(2)
    await opened('settings')
    // The single removal was made by the first try. A second one would take out an item that is no
    // longer there.
    expect([sent('removeItemFromBin'), holds(2)]).toEqual([1, 18])
  })

  test('nothing is moved while the quantity in the bin is unknown', async () => {
    // This reply has no current quantity for the bin, so the move has nothing to judge a removal
    // by and must stop before it.
    const body =
      '<Envelope><Body><getItemInformationForBinResponse><item><upc>1</upc></item><inAnotherBinInd>true</inAnotherBinInd></getItemInformationForBinResponse></Body></Envelope>'
    backEnd.spoilNext({ body }, 'getItemInformationForBin')
    scanBin(2)
    await reads('An error occurred while removing the item from the bin')
    expect([holds(1), holds(2)]).toEqual([12, 12])
  })

  test('the back key is blocked during the move; cancelling its first request moves nothing', async () => {
    backEnd.spoilNext('silence', 'getItemInformationForBin')
    scanBin(2)
    await vi.waitFor(() => expect(backEnd.sent('getItemInformationForBin')).toHaveLength(1))
    // The back key is taken while the move runs, so the screen can't be left in the middle of it.
    expect(hardwareKey.isTaken()).toBe(true)
    cancelPendingServiceCalls(true)
    await vi.waitFor(() => expect(waits).toEqual([]))
    expect([holds(1), holds(2)]).toEqual([12, 12])
  })

  // One operation comes before anything has changed and the other between taking out and putting
  // in. In both cases the move has to be complete before the next user is in.
  test.each(['getBinList', 'removeItemFromBin'])(
    'handing the device over waits for the move (%s)',
    async (operation) => {
      await handOverDuring(operation, () => scanBin(2))
      expect([holds(1), holds(2)]).toEqual([undefined, 18])
    },
  )

  test('handing the device over finishes the move even if a reply is missing', async () => {
    backEnd.spoilNext('unanswered', 'removeItemFromBin')
    // Timers are faked before the scan, so that the time limits of its requests run on the fake
    // clock and 15 seconds can pass at once.
    vi.useFakeTimers()
    scanBin(2)
    await vi.waitFor(() => expect(sent('removeItemFromBin')).toBe(1))
    const isIn = user.updateUser({ userId: 'next' })
    await vi.advanceTimersByTimeAsync(15_000)
    vi.useRealTimers()
    await isIn
    // One removal is enough: the store did carry it out, and asking for it again would be a second
    // change.
    expect([sent('removeItemFromBin'), holds(1), holds(2)]).toEqual([1, undefined, 18])
  })

  test('the move can’t be cancelled halfway; without a reply the store’s records decide', async () => {
    backEnd.spoilNext('unanswered', 'binItem')
    vi.useFakeTimers()
    scanBin(2)
    await vi.waitFor(() => expect(sent('binItem')).toBe(1))
    // The one open wait has no onCancel, so the associate has no way to stop between the removal
    // and the binning.
    expect(waits.map(({ props }) => 'onCancel' in props)).toEqual([false])
    await vi.advanceTimersByTimeAsync(20_000)
    vi.useRealTimers()
    await opened('settings')
    // The screen closes as after a normal move, because the target holds 18 instead of 12, which
    // shows that the unanswered request arrived.
    expect([sent('binItem'), holds(1), holds(2)]).toEqual([1, undefined, 18])
  })

  test('moving an item to a precounted bin asks first, and deletes the precount', async () => {
    duringPrecount(2)
    scanBin(2)
    expect(await answer('CANCEL')).toBe('Move to Precounted Bin')
    // The question comes before the removal, so CANCEL leaves the 12 in place.
    expect(holds(1)).toBe(12)
    scanBin(2)
    await answer('MOVE')
    await opened('settings')
    // The precount's deletion may still be on its way when the screen has closed, hence the wait.
    await vi.waitFor(() => expect(backEnd.sent('deleteCompletedPreCountAudit')).toHaveLength(1))
    expect([holds(1), holds(2), backEnd.store.precounts]).toEqual([undefined, 18, []])
  })

  test('nothing is moved while the state of the annual inventory is unknown', async () => {
    duringPrecount(2)
    // This part of the address picks out the request that reads the audits, which tells whether
    // precounts are going on.
    backEnd.spoilNext('silence', '&site=1234')
    scanBin(2)
    await vi.waitFor(() => expect(backEnd.requests.some(({ url }) => url.includes('/audits?'))).toBe(true))
    cancelPendingServiceCalls(true)
    await vi.waitFor(() => expect(waits).toEqual([]))
    expect(holds(1)).toBe(12)
    scanBin(2)
    // The cancelled request left no remembered answer, so the second scan asks the store again and
    // now gets to the question.
    expect(await answer('CANCEL')).toBe('Move to Precounted Bin')
  })
})

describe('deleting a bin from the list', () => {
  beforeEach(() => startMoving(false))

  // Tells the app itself about the precounts, so the first question is already the one for a
  // precounted bin.
  const precountsAreKnown = () =>
    rememberInventory({ isStoreInAnnualInventory: true, isAnnualInventoryPrecountEnabled: true, id: '1' })

  const deleteFirst = async (button: string) => {
    await tap('More')
    await tap('Delete Bin')
    return answer(button)
  }

  // Read when called, because startMoving enters a new store for each test.
  const precountDeletion = () => `taskdelete/BIN?islegacy=true&location=${backEnd.store.bins[0]!.sgln}`

  test('the bin leaves the list after the associate has agreed and the store has deleted it', async () => {
    backEnd.spoilNext({ status: 500 }, 'ALDeleteBin')
    expect(await deleteFirst('DELETE')).toBe('Delete Bin')
    await vi.waitFor(() => expect(told()).toBe('An error occurred while deleting bin 001/001/001.'))
    // A refused deletion leaves all three bins listed.
    expect(shown()).toHaveLength(3)
    await deleteFirst('DELETE')
    await vi.waitFor(() => expect(told()).toBe('Bin 001/001/001 has been successfully deleted'))
    expect(shown()).toEqual(['001/001/003', '009/009/009'])
  })

  test('a second try after a request without a reply doesn’t delete the bin twice', async () => {
    backEnd.spoilNext('unanswered', 'ALDeleteBin')
    await deleteFirst('DELETE')
    await vi.waitFor(() => expect(sent('ALDeleteBin')).toBe(1))
    cancelPendingServiceCalls(true)
    await vi.waitFor(() => expect(told()).toMatch('001/001/001: this may have been recorded'))
    await deleteFirst('DELETE')
    await vi.waitFor(() => expect(told()).toBe('Bin 001/001/001 has been successfully deleted'))
    // The second try finds the bin already gone, so it sends no further request and just drops it
    // from the list of three.
    expect([sent('ALDeleteBin'), shown().length]).toEqual([1, 2])
  })

  test('handing the device over waits until the precount and the bin are deleted', async () => {
    duringPrecount(0)
    precountsAreKnown()
    // Counted beforehand, as the store has more bins than the three on the list.
    const before = backEnd.store.bins.length
    await handOverDuring(precountDeletion(), () => deleteFirst('DELETE'))
    expect(backEnd.store.bins).toHaveLength(before - 1)
  })

  test('if precounts have begun since the associate signed in, a second question says so', async () => {
    duringPrecount(0)
    expect(await deleteFirst('DELETE')).toBe('Delete Bin')
    // The app learns of the precount only after the first DELETE, so a second question follows;
    // CANCEL there keeps both the bin and its precount.
    expect(await answer('CANCEL')).toBe('Precounted Bin')
    expect([sent('ALDeleteBin'), backEnd.store.precounts.length]).toEqual([0, 1])
    await deleteFirst('DELETE')
    await vi.waitFor(() => expect(shown()).toHaveLength(2))
    expect(backEnd.store.precounts).toEqual([])
  })

  test('cancelling the deletion of its precount keeps the bin, but a failure doesn’t', async () => {
    duringPrecount(0)
    precountsAreKnown()
    const { sgln } = backEnd.store.bins[0]!
    const deletion = precountDeletion()
    // Left without a reply, so that cancelling counts as the associate's decision and the bin
    // stays. The 500 further down is a failure, which doesn't hold up the deletion of the bin.
    backEnd.spoilNext('silence', deletion)
    expect(await deleteFirst('DELETE')).toBe('Precounted Bin')
    await vi.waitFor(() => expect(backEnd.sent(deletion)).toHaveLength(1))
    cancelPendingServiceCalls(true)
    await deleteFirst('CANCEL')
    expect(backEnd.sent('ALDeleteBin')).toHaveLength(0)
    backEnd.spoilNext({ status: 500 }, deletion)
    await deleteFirst('DELETE')
    await vi.waitFor(() => expect(shown()).toHaveLength(2))
    expect(backEnd.sent('deleteCompletedPreCountAudit')).toHaveLength(1)
    expect(backEnd.store.bins.some((bin) => bin.sgln === sgln)).toBe(false)
  })
})

test('abroad, a tap chooses the bin and scans are refused; a bin without a number can’t be chosen', async () => {
  await startMoving(false, { country: 'MX' })
  await reads('Tap the bin to move the item to')
  scanBin(2)
  // The third entry has no sgln and is refused. The second, 001/001/003, is accepted, and the
  // single binItem request shows that the scan before moved nothing.
  vm.selectedBin(binSelectionOf(vm.totalBinList[2]!)!)
  expect(told()).toBe('Please scan a bin in the list')
  vm.selectedBin(binSelectionOf(vm.totalBinList[1]!)!)
  await opened('settings')
  expect(sent('binItem')).toBe(1)
})
