/*
 * Drives the screens that find a bin the way an associate does: labels arrive as scanned events,
 * numbers are typed into the search bar, and list rows are tapped. The results are read from the
 * screen, the last message, the bin in hand and the requests that the test store received. Each
 * test enters a store before it opens a screen, because the bins it names come from that store.
 * Searches run on after the input, so most expectations wait for their result.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { nextTick } from 'vue'
import { appCache } from '@/core/app-cache'
import { $audio } from '@/core/device/audio'
import { broadcast } from '@/core/events'
import { cancelPendingServiceCalls } from '@/core/overlays/loading'
import { toasts } from '@/core/overlays/toastr'
import { findState } from '@/core/screens/router-helper'
import { screens } from '@/core/screens/screens'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { binInHand } from '@/shared/bins/bin-selection'
import { addScreen, answer, backEnd, enterStore, front, open, opened, tap, told } from '@/tests/test-kit'
import '@/features/ORU_Picking/picking/picking.states'
import type { BinListSearchController } from './bin-list-search.controller'
import type { BinningEnterBinController } from './binning-enter-bin.controller'

// The imported states may have registered this screen already, so it is added only if it can't be
// found.
if (!findState('backroomToolMain'))
  addScreen('backroomToolMain', { url: '/backroomToolMain?sgln&sensitivityLevel&backState' })

/**
 * Returns once the search is submitted, not once it is answered, so callers wait for the list or
 * the message themselves. The search bar exists only after the tap on Search.
 */
async function type(typed: string) {
  await tap('Search')
  const bar = $kvSearchBar.getSearchBarInfo().searchBar!
  bar.change(typed)
  bar.submit()
  await nextTick()
}

describe('finding the bin to fill', () => {
  const start = (changes = {}) =>
    enterStore(changes).then(() => open<typeof BinningEnterBinController>('binningEnterBin'))

  test('scanning a label opens the first bin that has it', async () => {
    await start()
    const beep = vi.spyOn($audio, 'error')
    broadcast('scanned', '01234567890')
    // The beep shows that the first scan has been refused before the second one is sent, so the
    // two can't overlap.
    await vi.waitFor(() => expect(beep).toHaveBeenCalled())
    broadcast('scanned', 'B001002003')
    await opened('binningMain')
    expect(binInHand()).toMatchObject({ bin: '001/002/003', sgln: backEnd.store.bins[6]!.sgln, type: 'Case' })
  })

  test('typing a bin number opens the bin; part of a number lists all matches', async () => {
    const vm = await start()
    await type('001')
    await vi.waitFor(() => expect(vm.totalBinList).toHaveLength(8))
    await type('9/9')
    await vi.waitFor(() => expect(told()).toBe('9/9 is not a valid bin.'))
    await type('/')
    await vi.waitFor(() => expect(told()).toBe('Please scan or enter a valid bin'))
    // The eight matches for 001 outlast both refusals, since a search without a result must not
    // empty the list.
    expect(vm.totalBinList).toHaveLength(8)
    // Here a tap on a listed bin only asks for its label to be scanned. Typing 1/1/2 without the
    // leading zeros does open 001/001/002.
    await tap('001/001/002Case - Backroom3')
    expect(told()).toBe('Please scan bin label to CAP')
    await type('1/1/2')
    await opened('binningMain')
  })

  test('abroad, a tap chooses the bin; a bin without a place is refused, and the bin in hand stays', async () => {
    const vm = await start({ country: 'MX' })
    // A bin without an aisle can't be turned into a selection, so its label is refused even though
    // the store knows it.
    backEnd.store.bins[0]!.aisle = ''
    broadcast('scanned', 'B001001001')
    await vi.waitFor(() => expect(told()).toBe('B001001001 is not a valid bin.'))
    expect(binInHand()).toBeUndefined()
    await type('001/001')
    // 001 finds eight bins, four of them at 001/002. Of the other four, bins[0] drops out for want
    // of an aisle, which leaves three.
    await vi.waitFor(() => expect(vm.totalBinList).toHaveLength(3))
    await tap('001/001/002Case - Backroom3')
    await opened('binningMain')
  })

  test.each(['binningEnterBin', 'pickingDepts'] as const)(
    'an empty or misread label opens no bin from %s',
    async (state) => {
      await start()
      await open(state)
      for (const label of ['', '??']) {
        // The messages are cleared for each label, or the one for the empty label would also
        // satisfy the check for the second.
        toasts.length = 0
        broadcast('scanned', label)
        expect(told()).toBe('Please scan or enter a valid bin')
      }
      // Both labels are refused on the device, before a request is made.
      expect(backEnd.sent('getBinList')).toEqual([])
    },
  )

  test('cancelling the search shows a message, and the screen stays open', async () => {
    await start()
    backEnd.spoilNext('silence', 'getBinList')
    broadcast('scanned', 'B001002003')
    // The request has to be under way before it is cancelled, or there would be nothing to cancel.
    await vi.waitFor(() => expect(backEnd.sent('getBinList')).toHaveLength(1))
    cancelPendingServiceCalls(true)
    expect(await answer('OK')).toBe('Error')
    await opened('binningEnterBin')
  })
})

describe('choosing a bin for the next task', () => {
  const openList = (params = {}) =>
    open<typeof BinListSearchController>('binListSearch', {
      binListObject: { binList: backEnd.store.bins.slice(0, 2) },
      pageTitle: 'Picking',
      NavToState: 'backroomToolMain',
      ...params,
    })

  beforeEach(() => enterStore())

  test('scanning a label opens its bin, and the searched list is still there afterwards', async () => {
    const vm = await openList()
    await type('001/002')
    await vi.waitFor(() => expect(vm.totalBinList).toHaveLength(4))
    broadcast('scanned', 'B001002001')
    const { sgln } = backEnd.store.bins[4]!
    await opened('backroomToolMain', { sgln, sensitivityLevel: '3' })
    expect(binInHand()).toMatchObject({ bin: '001/002/001', binBarcode: 'B001002001' })
    await screens.back()
    // Four is the result of the search for 001/002; the list that the screen was opened with had
    // two bins.
    expect(front<typeof BinListSearchController>('binListSearch').totalBinList).toHaveLength(4)
  })

  test.each([
    ['', 'Please scan or enter a valid bin'],
    ['99/1', '99/1 is not a valid bin.'],
  ])('typing %j shows why it is refused', async (typed, why) => {
    await openList()
    await type(typed)
    await vi.waitFor(() => expect(told()).toBe(why))
  })

  test('bins that must be capped before an item can be counted stay listed until all are capped', async () => {
    const [item] = backEnd.store.items
    const [bin, other] = backEnd.store.bins
    // With binListObject set to null, the screen takes its list from these cached bins instead.
    appCache().add('uncappedBins', [bin])
    const params = { upc: item!.upc, binListObject: null }
    const vm = await openList(params)
    expect(vm.totalBinList).toHaveLength(1)
    broadcast('scanned', other!.barcode)
    await vi.waitFor(() => expect(told()).toBe('Please scan a bin in the list'))
    broadcast('scanned', bin!.barcode)
    await opened('backroomToolMain', { sgln: bin!.sgln, backState: 'edit-inventory' })

    await screens.back()
    const listed = () => front<typeof BinListSearchController>('binListSearch').totalBinList
    await vi.waitFor(() => expect(listed()).toMatchObject([{ SGLN: bin!.sgln }]))
    broadcast('scanned', bin!.barcode)
    await opened('backroomToolMain')
    // Once its only bin is capped, the list has nothing left to show, so going back leads past it
    // to the landing page.
    bin!.isAudited = true
    await screens.back()
    await opened('landingPage')
  })

  test('in a club, a single match opens at once, and several are listed', async () => {
    await enterStore({ division: '18' })
    // The scanned id must belong to a section whose pallet has something to pick, as the scan is
    // expected to open the picking screen with that section's sgln.
    const { sectionId: id } = backEnd.store.pallets.find(({ items }) => items[0]!.pickQuantity)!
    const { sgln } = backEnd.store.sections.find((section) => section.id === id)!
    await openList({ binListObject: { binList: [] } })
    await type('0')
    expect(await answer('OK')).toBe('Error')
    broadcast('scanned', id!)
    await opened('pickingMainTallis', { sgln })
  })
})
