/*
 * Loads the categories with pallets to count, narrowed by the department filter, and opens the
 * places of the chosen ones. A scan can skip this list and go straight to a pallet.
 */
import { computed } from 'vue'
import { AuditServicePublic } from '@/back-end/operations/audit'
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { useDeptFilter } from '@/shared/departments/use-dept-filter'
import { useScannedPallet } from './scan-pallet'

/** Lists the categories with pallets to count. */
export function palletAuditCategoryController(screen: Screen<'palletAuditCategory'>) {
  const search = useScannedPallet(screen)
  screen.header(() => ({ title: text('auditPallet'), back: false, actions: [search] }))

  const depts = useAnswer(screen, {
    async ask(deptNbrs: readonly string[]) {
      // No chosen department means all: [] sets `allDepts` to true, and ['9'] sets it to false.
      const wanted = { user: user.getUser(), allDepts: !deptNbrs.length, deptNbrs }
      const summary = AuditServicePublic.GetDeptAuditSummary(wanted)
      // While the categories load, the associate can already scan a pallet.
      return (await $oruLoading.during(summary, { holdsScans: false })).deptAuditList
    },
    isQuiet: true,
    whyFailed: 'errDeptList',
  })
  // The filter and the answer refer to each other, which works because these functions run only
  // later. Setting the filter asks again.
  const filter = useDeptFilter({
    offered: () => depts.answer,
    whenSet: () => void depts.ask(filter.chosen),
  })
  // The first load has to come after the filter exists, because it reads the chosen departments.
  void depts.ask(filter.chosen)

  return {
    depts,
    filter,
    shown: computed(() => depts.answer),
    // An empty list is passed on as 'all', which the next screen takes as no restriction.
    open: (nbrs: readonly string[], catDesc?: string) =>
      void $stateLoader.go('palletCountLocation', { catNbr: nbrs.length ? nbrs : 'all', catDesc }),
  }
}
