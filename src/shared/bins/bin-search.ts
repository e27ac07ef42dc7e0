import { BinningServicesPublic } from '@/back-end/operations/binning'
import { failedWith, wasCancelled } from '@/back-end/service-error'
import type { HeaderAction, Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo, logged } from '@/kit/ask-back-end'
import { binSelectionOf, takeInHand } from './bin-selection'
import { namesBin, storeBin, tellNoBins, typeStoreBin } from './find-bins'

type WantedBin = { binBarcode: string } | { aisle: string; rack: string; slot: string }

/** Finds a bin that was scanned or typed, and opens the screen that counts it. */
const BinSearchService = {
  /** A scanned label mostly matches one bin, which opens at once. Typing leads to a list of bins. */
  async runSearch(wanted: WantedBin, pageTitle: string, whenNone: () => void = () => tellNoBins(none)) {
    const search = logged('Binning', BinningServicesPublic.GetBinList, wanted)
    const binList = await answerTo(search, (failure) => {
      if (failedWith(failure, 500)) whenNone()
      else if (!wasCancelled(failure)) tellNoBins(failure)
    })
    if (!binList) return
    const NavToState = 'backroomToolMain'
    if (!('binBarcode' in wanted) || binList.length > 1)
      return void $stateLoader.go('binListSearch', { binListObject: { binList }, pageTitle, NavToState })
    const bin = binList[0] && binSelectionOf(binList[0])
    if (!bin) return whenNone()
    takeInHand({ ...bin, ...wanted })
    void $stateLoader.go(NavToState, { sgln: bin.sgln, sensitivityLevel: 3 })
  },
}

const none = { errorCode: 500 }

/** Lets the associate scan or type a bin to count it. Returns the header's search action. */
export function useBinSearch(
  screen: Screen,
  pageTitle: string,
  whenNone?: (scanned: string) => void,
): HeaderAction {
  screen.on('scanned', (binBarcode = '') => {
    if (!namesBin(binBarcode)) return
    void BinSearchService.runSearch({ binBarcode }, pageTitle, whenNone && (() => whenNone(binBarcode)))
  })
  return {
    label: text('searchText'),
    icon: 'search',
    async onTap() {
      const typed = await typeStoreBin()
      if (typed) void BinSearchService.runSearch(storeBin(typed), pageTitle)
    },
  }
}
