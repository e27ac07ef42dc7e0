/*
 * Lists the bins that match a typed text and hands the one chosen, by tap or by scan, to the
 * screen below. The first search uses the text passed in the screen's parameters, later ones what
 * is typed in the search dialog. A scanned label is looked up on its own, not in the list shown.
 * Both ways of choosing end in selectedBin, which goes back first and then broadcasts the bin.
 */
import { computed } from 'vue'
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import { broadcast } from '@/ORU_Mobile/core/events'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { text } from '@/ORU_Mobile/core/text'
import { $audio } from '@/ORU_Mobile/services/audio.service'
import { BinningServicesPublic } from '@/ORU_SOAPClient/services/binning.service.public'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { labelActions } from '@/ORU_Widgets_Components/components/bins/bin-actions'
import { clubBin, refuseBin, storeBin, typeBin } from '@/ORU_Widgets_Components/components/bins/find-bins'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import type { BinSelection, ListedBin } from '@/ORU_Widgets_Components/widgets/bin-list/bin-selection'
import { canWorkBins, findScannedBin, isBinLabel } from './department-counts/bin-work'

/** The bins that match what was typed on the count screen, which takes the chosen one if it can be worked. */
export function ActivitiesBinSearchListController(screen: Screen<'activities-bin-search'>) {
  const isClub = appScope.isKorvoOrTallis === 'Tallis'
  // Clubs and stores ask different operations, each with its own form of the typed text. A failure
  // opens a popup in a club, while a store names the text to show.
  const bins = useAnswer(screen, {
    ask: (typed: string): Promise<ListedBin[]> =>
      isClub
        ? BinningServicesPublic.GetBinListTallis({ user: user.getUser(), ...clubBin(typed) })
        : BinningServicesPublic.GetBinList({ user: user.getUser(), ...storeBin(typed) }),
    whenFailed: isClub ? () => $kvBasicPopup.show({ msg: text('errBinLookup') }) : 'errMatchBins',
  })

  screen.header(() => ({
    title: text('salesFlrMatchBinsTxt'),
    actions: [{ label: text('searchText'), icon: 'search', onTap: showSearch }],
  }))
  screen.on('scanned', getBinResult)
  void bins.ask(screen.params.binSearchStr ?? '')

  // Leaving the dialog without a text keeps the present list.
  async function showSearch() {
    const typed = await typeBin()
    if (typed) void bins.ask(typed)
  }

  async function getBinResult(scanned = '') {
    if (!canWorkBins()) return $audio.error()
    // Without a number a club's search would find every bin.
    if (isClub && !isBinLabel(scanned)) return refuseBin(scanned)
    const says = { unknown: text('errBinFind').trim(), failed: text('errMatchBins') }
    const bin = await findScannedBin(scanned, isClub ? undefined : says)
    // The lookup takes a while, and the associate may have left this screen by then; going back
    // now would close another one.
    if (bin && screen.inFront) await selectedBin(bin)
  }

  async function selectedBin(bin: BinSelection) {
    // The bin is announced only once this screen has really been left, so the screen that takes it
    // is in front again.
    if (await screens.back()) broadcast('binSelected', bin)
  }

  // Whether a bin can be tapped is settled when the screen opens, whereas a scan asks canWorkBins
  // each time. An undefined tryAgain or selectedBin means that the page has nothing to offer
  // there.
  return {
    totalBinList: computed(() => bins.answer),
    tryAgain: computed(() => (bins.hasFailed ? bins.askAgain : undefined)),
    selectedBin: canWorkBins() ? selectedBin : undefined,
    actions: labelActions(),
  }
}
