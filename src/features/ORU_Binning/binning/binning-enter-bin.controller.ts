/*
 * Turns a scanned label or a typed number into one bin and opens `binningMain` for it. Both ways
 * ask the back end through `find`, which gives undefined after a failure that has its own popup,
 * and an empty list for no match. Only a typed number can fill the list on the screen; a scan
 * takes the first match.
 */
import { shallowRef } from 'vue'
import type { BinListEntry } from '@/back-end/adapters/binning'
import { BinningServicesPublic } from '@/back-end/operations/binning'
import { orNone } from '@/back-end/service-error'
import { $audio } from '@/core/device/audio'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo, logged } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { labelActions } from '@/shared/bins/bin-actions'
import { binSelectionOf, takeInHand, type BinSelection } from '@/shared/bins/bin-selection'
import { namesBin, refuseBin, storeBin, typeStoreBin } from '@/shared/bins/find-bins'

/** Finds the bin to put items into. */
export function BinningEnterBinController(screen: Screen<'binningEnterBin'>) {
  const totalBinList = shallowRef<BinListEntry[]>([])

  screen.header(() => ({
    title: text('binningTxt'),
    back: false,
    actions: [{ label: text('searchText'), icon: 'search', onTap: runKeySearch }],
  }))
  screen.on('scanned', runScanSearch)

  async function runScanSearch(binBarcode = '') {
    if (!namesBin(binBarcode)) return
    const found = await find({ binBarcode })
    if (found?.length) open(found[0]!, binBarcode)
    else if (found) $audio.error()
  }

  async function runKeySearch() {
    const typed = await typeStoreBin('tel')
    if (!typed) return
    const found = await find(storeBin(typed))
    if (!found) return
    if (!found.length) refuseBin(typed)
    else if (found.length > 1) totalBinList.value = found
    else open(found[0]!, typed)
  }

  // A found bin may still yield no selection; it is then refused by the text that was typed or
  // scanned.
  function open(found: BinListEntry, wanted: string) {
    const bin = binSelectionOf(found)
    if (bin) selectedBin(bin)
    else refuseBin(wanted)
  }

  function selectedBin(bin: BinSelection) {
    // Must come before the move: `BinningMainController` reads the bin in hand as it is built, and
    // goes back if its `sgln` is not the one passed here.
    takeInHand(bin)
    void $stateLoader.go('binningMain', { sgln: bin.sgln })
  }

  return {
    totalBinList,
    selectedBin,
    actions: labelActions(),
  }
}

/** The back end may report "no match" as error 500. */
const find = (bin: object) =>
  answerTo(orNone(logged('Binning', BinningServicesPublic.GetBinList, bin), 500), () =>
    $kvBasicPopup.show({ msg: text('errBinList') }),
  )
