/*
 * Leads from a scanned or typed bin to its list of picks. Clubs look up sections by zone and aisle
 * or by barcode, stores look up bins by label or number. All lookups end in `open`, which goes to
 * the bin, offers a choice or refuses the entry.
 */
import { BinningServicesPublic } from '@/back-end/operations/binning'
import { orNone, wasCancelled } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import type { HeaderAction, Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, type TextKey } from '@/core/text'
import { answerTo, unlogged } from '@/kit/ask-back-end'
import { inPopup } from '@/kit/telling'
import { binSelectionOf, takeInHand, type BinSelection, type ListedBin } from '@/shared/bins/bin-selection'
import { clubBin, namesBin, refuseBin, storeBin, typeBin } from '@/shared/bins/find-bins'

/**
 * Evaluated on each call, so a change of banner takes effect without registering the search again.
 */
const isClub = () => appScope.isKorvoOrTallis === 'Tallis'
const picksOfBin = () => (isClub() ? 'pickingMainTallis' : 'pickingMainKorvo')

/** Opens the list of picks in a bin. */
export function openBin(bin: BinSelection) {
  // The bin is in hand before the screen opens, so the screen can rely on it from the start.
  takeInHand(bin)
  void $stateLoader.go(picksOfBin(), { sgln: bin.sgln, sensitivityLevel: 3 })
}

/** Scanning a bin opens its picks. Returns the header's search button, which does the same for a typed bin. */
export function usePickSearch(screen: Screen, tell: (key: TextKey) => unknown): HeaderAction {
  // A cancelled request counts as handled and shows no message.
  const tellFailure = async (failure: unknown) => wasCancelled(failure) || tell('errBinList')

  screen.on('scanned', (scanned = '') => {
    // Other scans, such as those of items or pallets, are left to the screen.
    if (namesBin(scanned)) void (isClub() ? findSection(scanned) : findLabel(scanned))
  })

  async function findLabel(binBarcode: string) {
    const found = await answerTo(findBins({ binBarcode }), tellFailure)
    // A scanned label never leads to a choice: only the first match is kept. An empty reply stays
    // empty and is refused.
    if (found) open(found.slice(0, 1), binBarcode)
  }

  async function findNumber(typed: string) {
    const found = await answerTo(findBins(storeBin(typed)), inPopup('errBinList'))
    if (found) open(found, typed)
  }

  async function findSection(wanted: string) {
    const place = clubBin(wanted)
    // Either a barcode or an aisle is enough. "AB-1" gives neither, so no request is sent.
    if (!place.alBarCode && !place.aisle) return void tell('zoneAisleReq')
    const found = await answerTo(unlogged(BinningServicesPublic.GetBinListTallis, place), tellFailure)
    if (found?.length) open(found, wanted)
    else if (found) tell('errBinFind')
  }

  return {
    label: text('searchText'),
    icon: 'search',
    async onTap() {
      const typed = await typeBin()
      // An empty entry does nothing.
      if (typed) void (isClub() ? findSection(typed) : findNumber(typed))
    },
  }
}

/** The back end may report "no match" as error 500. */
const findBins = (wanted: object) => orNone(unlogged(BinningServicesPublic.GetBinList, wanted), 500)

/** If there are several bins, opens a list to choose from. */
function open(binList: readonly ListedBin[], wanted: string) {
  // Undefined for an empty list, which leads to the refusal below.
  const [first] = binList.map(binSelectionOf)
  if (binList.length > 1)
    void $stateLoader.go('binListSearch', {
      binListObject: { binList },
      pageTitle: text('pickingTxt'),
      NavToState: picksOfBin(),
    })
  else if (first) openBin(first)
  else refuseBin(wanted)
}
