import { appScope } from '@/ORU_Mobile/core/app-scope'
import { useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import { broadcast } from '@/ORU_Mobile/core/events'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { text } from '@/ORU_Mobile/core/text'
import { BinningServicesPublic } from '@/ORU_SOAPClient/services/binning.service.public'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import type { BinSelection, ListedBin } from '@/ORU_Widgets_Components/widgets/bin-list/bin-selection'
import { findScannedBin, isBinLabel, refuseBin, typeBin } from './department-counts/bin-work'

/** The bins that match what was typed on the count screen, which takes the chosen one. */
export function ActivitiesBinSearchListController(screen: Screen<'activities-bin-search'>) {
  const isClub = appScope.isKorvoOrTallis === 'Tallis'
  const bins = useAnswer(screen, {
    ask: (typed: string): Promise<ListedBin[]> => (isClub ? findSections(typed) : findBins(typed)),
    whenFailed: isClub ? () => $kvBasicPopup.show({ msg: text('errBinLookup') }) : 'errMatchBins',
  })

  screen.header(() => ({
    title: text('salesFlrMatchBinsTxt'),
    actions: [{ label: text('searchText'), icon: 'search', onTap: async () => bins.ask(await typeBin()) }],
  }))
  screen.on('scanned', getBinResult)
  void bins.ask(screen.params.binSearchStr ?? '')

  async function getBinResult(scanned = '') {
    // Without a number a club's search would find every bin.
    if (isClub && !isBinLabel(scanned)) return refuseBin(scanned)
    const says = { unknown: text('errBinFind').trim(), failed: text('errMatchBins') }
    const bin = await findScannedBin(scanned, isClub ? undefined : says)
    if (bin && screen.inFront) await binSelected(bin)
  }

  async function binSelected(bin: BinSelection) {
    if (await screens.back()) broadcast('binSelected', bin)
  }

  return { bins, binSelected }
}

function findBins(typed: string) {
  const [aisle, rack, slot] = typed.split('/')
  return BinningServicesPublic.GetBinList({ user: user.getUser(), aisle, rack, slot })
}

/** A section's text, such as "ABCD12-3", or the number on its label. */
function findSections(typed: string) {
  const [place = '', section] = typed.split('-')
  return BinningServicesPublic.GetBinListTallis({
    user: user.getUser(),
    alBarCode: /^\d+$/.test(typed) ? typed : '',
    zone: place.slice(0, 4).toUpperCase(),
    aisle: place.slice(4),
    section,
  })
}
