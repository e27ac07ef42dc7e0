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
import { $userSettings } from '@/ORU_Widgets_Components/components/user/user-settings.service'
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

  const filter = useDeptFilter({ offered: () => depts.answer, whenSet: depts.askAgain })
  const search = usePickSearch(screen, (key) => $kvToastr.success(text(key), 5000))
  const menu = appScope.isKorvoOrTallis === 'Tallis' ? [clubMenu(depts.askAgain)] : []

  screen.header(() => ({ title: text('pickingTxt'), back: false, actions: [search, ...menu] }))
  screen.onEntered(() => {
    screens.dropKept()
    tellOnce('PickingDeptListInstructionShown', text('DeptInst'), 7000)
  })

  function open(deptNbrs: readonly string[]) {
    if (deptNbrs.length)
      $userSettings.set('recentlySelectedDept', deptNbrs.length > 1 ? deptNbrs : deptNbrs[0])
    void $stateLoader.go('pickingBins', { deptNbr: deptNbrs.join() || 'all' })
  }

  return {
    depts,
    filter,
    /** All of them together come first. */
    rows: computed(() => {
      const shown = $kvFilter.getModifiedDeptList(depts.answer ?? [], filter.chosen)
      const numPicks = shown.reduce((sum, dept) => sum + (parseInt(dept.numPicks) || 0), 0)
      const all = { desc: filter.heading, numPicks, open: () => open(filter.chosen) }
      return [all, ...shown.map(({ nbr, desc, numPicks }) => ({ desc, numPicks, open: () => open([nbr]) }))]
    }),
  }
}
