/*
 * Shows bins to choose from and opens the chosen one on another screen. The list comes from the
 * screen parameters, from what was left for this screen, from a typed search or, with a `upc`,
 * from the item's locations. A choice, by scan or from the list, ends in `work`, which takes the
 * bin in hand and moves on. In a club, scans and typed text go through `findSections` instead,
 * which opens a single match directly and shows several on this same kind of screen.
 */
import { shallowRef, watch } from 'vue'
import { BinningServicesPublic } from '@/back-end/operations/binning'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { wasCancelled } from '@/back-end/service-error'
import { appScope, isHomeStore } from '@/core/app-scope'
import { $audio } from '@/core/device/audio'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo, logged, useAnswer } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { inPopup } from '@/kit/telling'
import { useBinActions } from '@/shared/bins/bin-actions'
import {
  binSelectionOf,
  isListed,
  takeInHand,
  type BinSelection,
  type ListedBin,
} from '@/shared/bins/bin-selection'
import { dropDeleted } from '@/shared/bins/deleted-bins'
import { clubBin, refuseBin, storeBin, tellNoBins, typeBin } from '@/shared/bins/find-bins'
import { leftFor } from '@/shared/left-for'
import { scannedBins } from './choosing-a-bin/scanned-bins'

export interface FoundBins {
  binList: readonly ListedBin[]
}

const SECTION = 'BinListSearch'

/**
 * A list of bins. Choosing one opens the screen that the caller named in `NavToState`. With a `upc`, the list has the
 * bins that must be capped before that item can be counted, and no other bin can be chosen.
 */
export function BinListSearchController(screen: Screen<'binListSearch'>) {
  const { pageTitle = '', NavToState, upc } = screen.params
  const isClub = appScope.isKorvoOrTallis === 'Tallis'
  // On later visits, the bins are loaded again.
  const totalBinList = shallowRef(upc ? leftFor.binSearch.take() : screen.params.binListObject?.binList)

  // The screen is built anew on each visit, so the parameters keep the list for the way back.
  watch(totalBinList, (binList = []) => (screen.params.binListObject = { binList }))

  screen.header(() => ({
    title: pageTitle,
    actions: upc ? [] : [{ label: text('searchText'), icon: 'search', onTap: showSearch }],
  }))

  // Asked only with a `upc` for which no list was left. A bin counts as uncapped when `isAudited`
  // is the text 'false'. If none remains there is nothing to choose, so the screen goes back.
  const uncapped = useAnswer(screen, {
    async ask() {
      const call = logged(SECTION, ItemLookupServicesPublic.GetProductLocations, { upc, allLocations: true })
      return (await call).backroom.filter(({ isAudited }) => isAudited === 'false')
    },
    whenAnswered(bins) {
      totalBinList.value = bins
      if (!bins.length) void screens.back()
    },
    whyFailed: 'errBinList',
    // A cancelled request leaves the screen as it is. After any other failure the message must be
    // closed first, and the associate may have moved on by then, so only a screen still in front
    // goes back.
    async whenFailed(failure) {
      if (wasCancelled(failure)) return
      await tellNoBins().closed
      if (screen.inFront) void screens.back()
    },
  })
  if (upc && !totalBinList.value) void uncapped.ask()

  // If `scannedBins` gives no array, nothing more happens here. An empty array means no match:
  // with a `upc`, `dropDeleted` then gets its turn on the list, and the error sounds only if it
  // reports nothing.
  screen.on('scanned', async (scanned = '') => {
    if (isClub) return findSections(scanned)
    const found = await scannedBins(scanned, SECTION)
    const bin = found?.pop()
    if (bin) selectedBin({ ...bin, binBarcode: scanned })
    else if (found && !(upc && (await dropDeleted(screen, totalBinList)))) $audio.error()
  })

  // Reached only without a `upc`, since the header leaves out the button otherwise. So a search
  // cannot replace the list of bins that must be capped.
  async function showSearch() {
    const typed = await typeBin()
    if (!typed) return
    if (isClub) return findSections(typed)
    const search = logged(SECTION, BinningServicesPublic.GetBinList, storeBin(typed))
    const found = await answerTo(search, tellNoMatch)
    if (found?.length) totalBinList.value = found
    else if (found) refuseBin(typed)
  }

  async function findSections(typed: string) {
    const search = logged(SECTION, BinningServicesPublic.GetBinListTallis, clubBin(typed))
    const found = await answerTo(search, inPopup('errBinList'))
    if (!found) return
    if (!found.length) return void $kvBasicPopup.show({ msg: text('errBinList') })
    if (found.length === 1) return work(binSelectionOf(found[0]!)!, 'pickingMainTallis')
    const binListObject = { binList: found }
    void $stateLoader.go('binListSearch', { binListObject, pageTitle, NavToState: 'pickingMainTallis' })
  }

  function selectedBin(bin: BinSelection) {
    if (upc && !isListed(bin, totalBinList.value)) $kvToastr.error(text('scanBinInListText'), 3000)
    else work(bin, NavToState)
  }

  // The bin is taken in hand before the move, so that it is already set when the next screen is
  // built. `backState` is 'edit-inventory' only with a `upc`.
  function work(bin: BinSelection, state: string | undefined) {
    takeInHand(bin)
    const backState = upc && 'edit-inventory'
    void $stateLoader.go(state as 'backroomToolMain', { sgln: bin.sgln, sensitivityLevel: 3, backState })
  }

  return {
    headerText: isHomeStore() ? text('scanToCapOrPickText') : undefined,
    totalBinList,
    bins: uncapped,
    selectedBin,
    actions: useBinActions(screen, SECTION, totalBinList, !upc),
  }
}

const tellNoMatch = (failure: unknown) =>
  isHomeStore() ? tellNoBins(failure) : $kvBasicPopup.show({ msg: text('errBinList') })
