/*
 * Finds bins by typed text or by a scanned label, and hands the chosen one to the count screen. A
 * typed search fills the list, through a different request in a club than in a store. A scan skips
 * the list and goes straight to selectedBin, which is also returned for a choice from the list.
 */
import { computed } from 'vue'
import { BinningServicesPublic } from '@/back-end/operations/binning'
import { appScope } from '@/core/app-scope'
import { broadcast } from '@/core/events'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { labelActions } from '@/shared/bins/bin-actions'
import type { BinSelection, ListedBin } from '@/shared/bins/bin-selection'
import { clubBin, refuseBin, storeBin, typeBin } from '@/shared/bins/find-bins'
import { findScannedBin, isBinLabel } from './department-counts/bin-work'

/** Lists the bins that match the text typed on the count screen. That screen opens the chosen bin. */
export function ActivitiesBinSearchListController(screen: Screen<'activities-bin-search'>) {
  const isClub = appScope.isKorvoOrTallis === 'Tallis'
  const bins = useAnswer(screen, {
    ask: (typed: string): Promise<ListedBin[]> =>
      isClub
        ? BinningServicesPublic.GetBinListTallis({ user: user.getUser(), ...clubBin(typed) })
        : BinningServicesPublic.GetBinList({ user: user.getUser(), ...storeBin(typed) }),
    whyFailed: isClub ? 'errBinLookup' : 'errMatchBins',
  })

  screen.header(() => ({
    title: text('salesFlrMatchBinsTxt'),
    actions: [{ label: text('searchText'), icon: 'search', onTap: showSearch }],
  }))
  screen.on('scanned', getBinResult)
  void bins.ask(screen.params.binSearchStr ?? '')

  async function showSearch() {
    const typed = await typeBin()
    if (typed) void bins.ask(typed)
  }

  async function getBinResult(scanned = '') {
    // In a club, a search without a number would find every bin.
    if (isClub && !isBinLabel(scanned)) return refuseBin(scanned)
    const says = { unknown: text('errBinFind').trim(), failed: text('errMatchBins') }
    const bin = await findScannedBin(scanned, isClub ? undefined : says)
    // The associate may have left this screen during the lookup, and a late answer must not take
    // another screen back.
    if (bin && screen.inFront) await selectedBin(bin)
  }

  // Goes back first and announces the bin only if that worked, because the count screen is the one
  // that opens it.
  async function selectedBin(bin: BinSelection) {
    if (await screens.back()) broadcast('binSelected', bin)
  }

  return {
    totalBinList: computed(() => bins.answer),
    bins,
    selectedBin,
    actions: labelActions(),
  }
}
