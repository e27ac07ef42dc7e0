/*
 * Loads the audit summary of the departments and lets the associate narrow it, open a category or
 * go straight to a pallet by scan or search. The filter offers the departments of the latest
 * answer, and each new choice asks for the summary again.
 */
import { useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { inPopup } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import { AuditServicePublic } from '@/ORU_SOAPClient/services/audit.service.public'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { useDeptFilter } from '@/ORU_Widgets_Components/widgets/filter/use-dept-filter'
import { useScannedPallet } from './scan-pallet'

/** The categories with pallets to count. */
export function palletAuditCategoryController(screen: Screen<'palletAuditCategory'>) {
  const search = useScannedPallet(screen)
  screen.header(() => ({ title: text('auditPallet'), back: false, actions: [search] }))

  const summary = useAnswer(screen, {
    // An empty choice means all departments: [] sends allDepts as true, while ['12'] sends false
    // with that one number.
    ask(deptNbrs: readonly string[]) {
      const wanted = { user: user.getUser(), allDepts: !deptNbrs.length, deptNbrs }
      // Whoever knows the pallet need not wait.
      return $oruLoading.during(AuditServicePublic.GetDeptAuditSummary(wanted), { holdsScans: false })
    },
    isQuiet: true,
    whenFailed: inPopup('errDeptList'),
  })
  // `whenSet` reads `filter`, which has no value until useDeptFilter returns, so it must not be
  // called before then.
  const filter = useDeptFilter({
    offered: () => summary.answer?.deptAuditList,
    whenSet: () => void summary.ask(filter.chosen),
  })
  // The first request has to stand below the filter, because it reads the choice from it.
  void summary.ask(filter.chosen)

  return {
    summary,
    filter,
    // An empty list opens the locations with 'all' in place of numbers.
    open: (nbrs: readonly string[], catDesc?: string) =>
      void $stateLoader.go('palletCountLocation', { catNbr: nbrs.length ? nbrs : 'all', catDesc }),
  }
}
