/*
 * Feeds the shared list of bins with those that section work needs capped. Bins left by the
 * previous screen are handed over as already known, and `ask` describes how to request them from
 * the back end. Once the work is done, the associate returns to the sales floor tool.
 */
import { AuditServicePublic } from '@/back-end/operations/audit'
import { orNone } from '@/back-end/service-error'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { leftFor } from '@/shared/left-for'
import { useBinsToWork } from './listing-bins/bins-to-work'

const SECTION_WORK = 'Section Work'

/** Lists the bins to cap before section work begins in a department or a section. */
export function BackroomToolSwBinsController(screen: Screen<'backroomToolSwBins'>) {
  const { deptNbr, zone: zoneName = '', aisle: aisleName = '', section: sectionName = '' } = screen.params

  // A department number takes precedence: zone, aisle and section are sent only when it is
  // missing. A missing part of the location goes out as an empty string.
  const ask = () =>
    deptNbr
      ? logged(SECTION_WORK, AuditServicePublic.GetDeptBinAuditSummary, {
          allDepts: false,
          deptNbrs: [deptNbr],
          auditTypeList: [4, 7],
        })
      : logged(SECTION_WORK, AuditServicePublic.GetALBinAuditListForSectionWork, {
          zoneName,
          aisleName,
          sectionName,
        })

  return {
    instruction: text('scanToCapText'),
    department: '',
    notice: 'uncappedBinsMessage' as TextKey | undefined,
    ...useBinsToWork(screen, {
      title: text('capText'),
      appSection: SECTION_WORK,
      known: leftFor.backroomTool.take(),
      ask: () => orNone(ask(), 200),
      whenDone: () => void screens.returnTo('main-sales-floor-tool'),
    }),
  }
}
