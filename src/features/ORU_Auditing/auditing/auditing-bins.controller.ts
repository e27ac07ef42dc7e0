/*
 * Shows the bins to audit for the departments named in the screen's `deptNbr`, and lets the
 * associate pick or search for one. The parameter is turned into a request that is sent once while
 * the screen is set up. An empty answer leads back to the former screen.
 */
import { computed } from 'vue'
import { AuditServicePublic } from '@/back-end/operations/audit'
import { orNone, wasCancelled } from '@/back-end/service-error'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { tellAndLeave, tellOnce } from '@/kit/telling'
import { labelActions } from '@/shared/bins/bin-actions'
import { auditBin, useBinToAudit } from './working-a-bin/find-bin'

const SECTION = 'AuditingBins'

/** The bins to audit of one department, several or all. */
export function AuditingBinsController(screen: Screen<'auditingBins'>) {
  const { deptNbr = 'all' } = screen.params
  // '92,93' becomes `deptNbrs: ['92', '93']`; 'all' or a missing parameter asks for all
  // departments.
  const wanted = deptNbr === 'all' ? { allDepts: true } : { allDepts: false, deptNbrs: deptNbr.split(',') }

  const search = useBinToAudit(screen, SECTION, (typed) => `${typed} `)
  screen.header(() => ({ title: text('auditTxt'), actions: [search] }))
  screen.onEntered(() => tellOnce('auditBinListInstructionShown', text('BinInst'), 7000))

  const bins = useAnswer(screen, {
    ask: () => orNone(logged(SECTION, AuditServicePublic.GetDeptBinAuditSummary, wanted), 200),
    whenAnswered(found) {
      if (!found.length) void screens.back()
    },
    whyFailed: 'errBinList',
    // A cancelled request ends here without a message and stays on the screen; other failures are
    // told before the screen is left.
    whenFailed: async (failure) => wasCancelled(failure) || tellAndLeave(screen, text('errBinList')),
  })
  void bins.ask()

  return {
    totalBinList: computed(() => (bins.answer?.length ? bins.answer : undefined)),
    bins,
    selectedBin: auditBin,
    actions: labelActions(),
  }
}
