/*
 * Offers the departments that have picks and opens the bins of those chosen. One answer feeds both
 * the filter's choices and the list shown, and setting the filter or using the Tallis menu loads
 * it again.
 */
import { computed } from 'vue'
import { appScope } from '@/core/app-scope'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { unlogged, useAnswer } from '@/kit/ask-back-end'
import { tellOnce } from '@/kit/telling'
import { $kvFilter } from '@/shared/departments/chosen-departments'
import { useDeptFilter } from '@/shared/departments/use-dept-filter'
import { PickingServices } from '../services/picking.service'
import { clubMenu } from './working-a-bin/club-menu'
import { usePickSearch } from './working-a-bin/find-bin'

/** Lists the departments with picks in the backroom. In a club, these are categories. */
export function PickingDeptsController(screen: Screen<'pickingDepts'>) {
  const depts = useAnswer(screen, {
    ask: () => unlogged(PickingServices.GetDeptPickSummary, { allDepts: true }),
    whyFailed: 'errDeptList',
  })
  void depts.ask()

  // The choices are passed as a function, because the answer has not arrived yet when the filter
  // is set up.
  const filter = useDeptFilter({ offered: () => depts.answer, whenSet: depts.askAgain })
  const search = usePickSearch(screen, (key) => $kvToastr.error(text(key), 5000))
  const menu = appScope.isKorvoOrTallis === 'Tallis' ? [clubMenu(depts.askAgain)] : []

  screen.header(() => ({ title: text('pickingTxt'), back: false, actions: [search, ...menu] }))
  screen.onEntered(() => {
    screens.dropKept()
    tellOnce('PickingDeptListInstructionShown', text('DeptInst'), 7000)
  })

  return {
    depts,
    filter,
    shown: computed(() => depts.answer && $kvFilter.getModifiedDeptList(depts.answer, filter.chosen)),
    // Joins the numbers into one parameter, so 1 and 92 become '1,92', which the list of bins
    // splits again. An empty choice joins to an empty text and so opens all departments.
    open: (deptNbrs: readonly string[]) =>
      void $stateLoader.go('pickingBins', { deptNbr: deptNbrs.join() || 'all' }),
  }
}
