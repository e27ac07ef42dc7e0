/*
 * Loads the bins with picks for the departments in the screen's parameters and sorts them before
 * they are shown. Loading starts during setup, and an empty answer leads straight back. For
 * Tallis, a menu is added that can load the list again.
 */
import { wasCancelled } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { unlogged, useAnswer } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { tellAndLeave, tellOnce } from '@/kit/telling'
import { labelActions } from '@/shared/bins/bin-actions'
import type { ListedBin } from '@/shared/bins/bin-selection'
import { PickingServices } from '../services/picking.service'
import { clubMenu } from './working-a-bin/club-menu'
import { openBin, usePickSearch } from './working-a-bin/find-bin'

/** Lists the bins with picks in one department, in several or in all, in the order of the associate's way. */
export function PickingBinsController(screen: Screen<'pickingBins'>) {
  // The parameter is one text, such as '1,92', which is split for the request. Without it, all
  // departments are asked for.
  const { deptNbr = 'all' } = screen.params
  const { isKorvoOrTallis } = appScope

  const bins = useAnswer(screen, {
    async ask() {
      const found = await unlogged(PickingServices.GetDeptBinPickSummary, {
        allDepts: deptNbr === 'all',
        deptNbrs: deptNbr.split(','),
        isKorvoOrTallis,
      })
      return found.sort(byPlace)
    },
    whenAnswered(found) {
      if (!found.length) void screens.back()
    },
    whyFailed: 'errBinList',
    // A cancelled request ends quietly. Other failures are told before the screen is left.
    whenFailed: async (failure) => wasCancelled(failure) || tellAndLeave(screen, text('errBinList')),
  })
  void bins.ask()

  const search = usePickSearch(screen, (key) => $kvBasicPopup.show({ msg: text(key) }))
  const menu = isKorvoOrTallis === 'Tallis' ? [clubMenu(bins.askAgain)] : []
  screen.header(() => ({ title: text('pickingTxt'), actions: [search, ...menu] }))
  screen.onEntered(() => tellOnce('PickingBinListInstructionShown', text('BinInst'), 7000))

  return { bins, openBin, actions: labelActions() }
}

/** Bins of a store have no zone or section, so those of one aisle keep their order. */
function byPlace(one: ListedBin, other: ListedBin) {
  const [zone = '', otherZone = ''] = [one.zone, other.zone]
  if (zone !== otherZone) return zone < otherZone ? -1 : 1
  // Aisles and sections compare as numbers, so 9 comes before 10. A missing section gives NaN,
  // which falls through to 0, and the stable sort then keeps the order received.
  return Number(one.aisle) - Number(other.aisle) || Number(one.section) - Number(other.section) || 0
}
