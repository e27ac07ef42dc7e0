import { appScope } from '@/ORU_Mobile/core/app-scope'
import { answerTo, unlogged } from '@/ORU_Mobile/core/ask-back-end'
import type { HeaderAction, Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { inPopup, unlessCancelled } from '@/ORU_Mobile/core/telling'
import { text, type TextKey } from '@/ORU_Mobile/core/text'
import { orNone } from '@/ORU_SOAPClient/service-error'
import { BinningServicesPublic } from '@/ORU_SOAPClient/services/binning.service.public'
import { clubBin, refuseBin, storeBin, typeBin } from '@/ORU_Widgets_Components/components/bins/find-bins'
import {
  binSelectionOf,
  takeInHand,
  type BinSelection,
  type ListedBin,
} from '@/ORU_Widgets_Components/widgets/bin-list/bin-selection'

const isClub = () => appScope.isKorvoOrTallis === 'Tallis'
const picksOfBin = () => (isClub() ? 'pickingMainTallis' : 'pickingMainKorvo')

/** Shows what is to be picked from a bin. */
export function openBin(bin: BinSelection) {
  takeInHand(bin)
  void $stateLoader.go(picksOfBin(), { sgln: bin.sgln, sensitivityLevel: 3 })
}

/** Leads to the picks of a bin that is scanned or typed. Answers what the header offers for that. */
export function usePickSearch(screen: Screen, tell: (key: TextKey) => unknown): HeaderAction {
  const tellFailure = unlessCancelled(() => tell('errBinList'))

  screen.on('scanned', (scanned) => {
    // Without any part of a bin, a search would find them all.
    if (scanned) void (isClub() ? findSection(scanned) : findLabel(scanned))
  })

  async function findLabel(binBarcode: string) {
    const found = await answerTo(findBins({ binBarcode }), tellFailure)
    if (found) open(found.slice(0, 1), binBarcode)
  }

  async function findNumber(typed: string) {
    const found = await answerTo(findBins(storeBin(typed)), inPopup('errBinList'))
    if (found) open(found, typed)
  }

  async function findSection(wanted: string) {
    const place = clubBin(wanted)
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
      if (typed) void (isClub() ? findSection(typed) : findNumber(typed))
    },
  }
}

/** That nothing matches may come as a failure. */
const findBins = (wanted: object) => orNone(unlogged(BinningServicesPublic.GetBinList, wanted), 500)

/** Of several bins, the associate chooses one. */
function open(binList: readonly ListedBin[], wanted: string) {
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
