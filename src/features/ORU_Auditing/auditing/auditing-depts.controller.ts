/*
 * Shows the departments that have bins to audit and opens the bin list for those chosen. The
 * answer of the back end feeds both the department filter and the list on display, which is the
 * answer narrowed by the filter. Setting the filter asks the back end again.
 */
import { computed } from 'vue'
import { AuditServicePublic } from '@/back-end/operations/audit'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { tellOnce } from '@/kit/telling'
import { $kvFilter } from '@/shared/departments/chosen-departments'
import { useDeptFilter } from '@/shared/departments/use-dept-filter'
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
    whyFailed: 'errDeptList',
  })
  void depts.ask()
  // `offered` is a function because the answer isn't there yet at this point.
  const filter = useDeptFilter({ offered: () => depts.answer, whenSet: depts.askAgain })

  return {
    depts,
    filter,
    shown: computed(() => depts.answer && $kvFilter.getModifiedDeptList(depts.answer, filter.chosen)),
    // ['92', '93'] becomes '92,93', which the bin list splits again. An empty choice joins to an
    // empty string and so becomes 'all'.
    open: (deptNbrs: readonly string[]) =>
      void $stateLoader.go('auditingBins', { deptNbr: deptNbrs.join() || 'all' }),
  }
}
