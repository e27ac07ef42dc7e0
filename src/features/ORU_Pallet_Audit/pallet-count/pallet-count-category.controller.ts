import { AuditServicePublic } from '@/back-end/operations/audit'
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { inPopup } from '@/kit/telling'
import { useDeptFilter } from '@/shared/departments/use-dept-filter'
import { useScannedPallet } from './scan-pallet'

/** The categories with pallets to count. */
export function palletAuditCategoryController(screen: Screen<'palletAuditCategory'>) {
  const search = useScannedPallet(screen)
  screen.header(() => ({ title: text('auditPallet'), back: false, actions: [search] }))

  const summary = useAnswer(screen, {
    ask(deptNbrs: readonly string[]) {
      const wanted = { user: user.getUser(), allDepts: !deptNbrs.length, deptNbrs }
      // Whoever knows the pallet need not wait.
      return $oruLoading.during(AuditServicePublic.GetDeptAuditSummary(wanted), { holdsScans: false })
    },
    isQuiet: true,
    whenFailed: inPopup('errDeptList'),
  })
  const filter = useDeptFilter({
    offered: () => summary.answer?.deptAuditList,
    whenSet: () => void summary.ask(filter.chosen),
  })
  void summary.ask(filter.chosen)

  return {
    summary,
    filter,
    open: (nbrs: readonly string[], catDesc?: string) =>
      void $stateLoader.go('palletCountLocation', { catNbr: nbrs.length ? nbrs : 'all', catDesc }),
  }
}
