import { computed } from 'vue'
import { logged, useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { inPopup, tellOnce } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { $kvFilter } from '@/ORU_Mobile/services/filter.service'
import { AuditServicePublic } from '@/ORU_SOAPClient/services/audit.service.public'
import { useDeptFilter } from '@/ORU_Widgets_Components/widgets/filter/use-dept-filter'
import { useBinToAudit } from './working-a-bin/find-bin'

const SECTION = 'AuditingDepts'

/** The departments with bins to audit. */
export function AuditingDeptsController(screen: Screen<'auditingDepts'>) {
  const search = useBinToAudit(screen, SECTION)
  screen.header(() => ({ title: text('auditTxt'), back: false, actions: [search] }))
  screen.onEntered(() => tellOnce('auditDeptListInstructionShown', text('DeptInst'), 7000))

  const depts = useAnswer(screen, {
    async ask() {
      const summary = logged(SECTION, AuditServicePublic.GetDeptAuditSummary, { allDepts: true })
      return (await summary).deptAuditList
    },
    whenFailed: inPopup('errDeptList'),
  })
  void depts.ask()
  const filter = useDeptFilter({ offered: () => depts.answer, whenSet: depts.askAgain })

  return {
    depts,
    filter,
    shown: computed(() => depts.answer && $kvFilter.getModifiedDeptList(depts.answer, filter.chosen)),
    open: (deptNbrs: readonly string[]) =>
      void $stateLoader.go('auditingBins', { deptNbr: deptNbrs.join() || 'all' }),
  }
}
