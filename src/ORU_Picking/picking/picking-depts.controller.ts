/*
 * Loads the picks of all departments and shows them cut down to the chosen ones. The filter and,
 * in a club, the menu for an additional pick share depts.askAgain, so both bring the figures up to
 * date. A scan or search leads past the departments to a bin.
 */
import { computed } from 'vue'
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { unlogged, useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { tellOnce } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { $kvFilter } from '@/ORU_Mobile/services/filter.service'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { useDeptFilter } from '@/ORU_Widgets_Components/widgets/filter/use-dept-filter'
import { PickingServices } from '../services/picking.service'
import { clubMenu } from './working-a-bin/club-menu'
import { usePickSearch } from './working-a-bin/find-bin'

/** The departments whose picks wait in the backroom; in a club, its categories. */
export function PickingDeptsController(screen: Screen<'pickingDepts'>) {
  const depts = useAnswer(screen, {
    ask: () => unlogged(PickingServices.GetDeptPickSummary, { allDepts: true }),
    whenFailed: 'errDeptList',
  })
  void depts.ask()

  // The request takes no choice: a new one reloads the whole summary, and `shown` below does the
  // narrowing.
  const filter = useDeptFilter({ offered: () => depts.answer, whenSet: depts.askAgain })
  const search = usePickSearch(screen, (key) => $kvToastr.success(text(key), 5000))
  // For a store this is an empty array, which spreads to nothing and leaves the search alone in
  // the header.
  const menu = appScope.isKorvoOrTallis === 'Tallis' ? [clubMenu(depts.askAgain)] : []

  screen.header(() => ({ title: text('pickingTxt'), back: false, actions: [search, ...menu] }))
  screen.onEntered(() => {
    screens.dropKept()
    tellOnce('PickingDeptListInstructionShown', text('DeptInst'), 7000)
  })

  // Until an answer is there, `shown` passes on the missing answer instead of filtering it.
  return {
    depts,
    filter,
    shown: computed(() => depts.answer && $kvFilter.getModifiedDeptList(depts.answer, filter.chosen)),
    // Two departments travel as '12,34'. An empty list joins to an empty text, for which 'all' is
    // sent.
    open: (deptNbrs: readonly string[]) =>
      void $stateLoader.go('pickingBins', { deptNbr: deptNbrs.join() || 'all' }),
  }
}
