/*
 * Finds the bin to fill, by a scanned label or a typed place, and leads on to the binning of
 * items. Both ways ask through find and end in open, which takes the bin in hand before it changes
 * the screen. Only a typed place can fill the list of several bins, from which selectedBin takes
 * the choice.
 */
import { shallowRef } from 'vue'
import { answerTo, logged } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import type { BinListEntry } from '@/ORU_SOAPClient/adapters/binning-adapter.service.public'
import { BinningServicesPublic } from '@/ORU_SOAPClient/services/binning.service.public'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { labelActions } from '@/ORU_Widgets_Components/components/bins/bin-actions'
import { refuseBin, storeBin, typeStoreBin } from '@/ORU_Widgets_Components/components/bins/find-bins'
import {
  binSelectionOf,
  takeInHand,
  type BinSelection,
} from '@/ORU_Widgets_Components/widgets/bin-list/bin-selection'

/** Finds the bin that is to be filled. */
export function BinningEnterBinController(screen: Screen<'binningEnterBin'>) {
  const totalBinList = shallowRef<BinListEntry[]>([])

  screen.header(() => ({
    title: text('binningTxt'),
    back: false,
    actions: [{ label: text('searchText'), icon: 'search', onTap: runKeySearch }],
  }))
  screen.on('scanned', runScanSearch)

  async function runScanSearch(binBarcode = '') {
    const found = await find({ binBarcode })
    // A label stands for one bin, so the first match is taken even if more come back.
    if (found?.length) open(found[0]!, binBarcode)
  }

  async function runKeySearch() {
    const typed = await typeStoreBin('tel')
    if (!typed) return
    const place = storeBin(typed)
    const found = await find(place)
    // Nothing at all means that the call failed and the popup has said so. An empty list is a real
    // answer and is refused below by the name that was typed, for example A/1/3 for the parts A, 1
    // and 3.
    if (!found) return
    const wanted = Object.values(place).join('/')
    if (!found.length) refuseBin(wanted)
    else if (found.length > 1) totalBinList.value = found
    else open(found[0]!, wanted)
  }

  function open(found: BinListEntry, wanted: string) {
    // An entry that gives no usable selection is refused just like an unknown bin.
    const bin = binSelectionOf(found)
    if (bin) selectedBin(bin)
    else refuseBin(wanted)
  }

  function selectedBin(bin: BinSelection) {
    // Has to come before the change of screen: the binning screen reads the bin in hand while it
    // is set up, and goes back if its sgln differs from the one in the address.
    takeInHand(bin)
    void $stateLoader.go('binningMain', { sgln: bin.sgln })
  }

  return {
    totalBinList,
    selectedBin,
    actions: labelActions(),
  }
}

/**
 * Failures end here in a popup, and callers then get undefined instead of a rejection.
 */
const find = (bin: object) =>
  answerTo(logged('Binning', BinningServicesPublic.GetBinList, bin), () =>
    $kvBasicPopup.show({ msg: text('errBinList') }),
  )
