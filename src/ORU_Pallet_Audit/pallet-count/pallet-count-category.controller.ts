import { computed } from 'vue'
import { useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { inPopup } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import { AuditServicePublic } from '@/ORU_SOAPClient/services/audit.service.public'
import { $userSettings } from '@/ORU_Widgets_Components/components/user/user-settings.service'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { useDeptFilter } from '@/ORU_Widgets_Components/widgets/filter/use-dept-filter'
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

  function open(nbrs: readonly string[], catDesc?: string) {
    if (nbrs.length) $userSettings.set('recentlySelectedDept', nbrs.length > 1 ? nbrs : nbrs[0])
    void $stateLoader.go('palletCountLocation', { catNbr: nbrs.length ? nbrs : 'all', catDesc })
  }

  return {
    summary,
    filter,
    rows: computed(() => {
      const { deptAuditList, totalNumPicks } = summary.answer!
      return [
        { desc: filter.heading, numPicks: totalNumPicks, open: () => open(filter.chosen) },
        ...deptAuditList.map(({ nbr, desc, numPicks }) => ({
          desc,
          numPicks,
          open: () => open([nbr], desc),
        })),
      ]
    }),
  }
}
