/*
 * Lists the bins that hold up section work until they are capped. A list that was left in the app
 * cache is shown at once, otherwise the back end is asked. When an answer has no bins left, the
 * screen returns to the sales floor tool.
 */
import { appCache } from '@/ORU_Mobile/core/app-cache'
import { logged } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { inPopup } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { orNone } from '@/ORU_SOAPClient/service-error'
import { AuditServicePublic } from '@/ORU_SOAPClient/services/audit.service.public'
import { SectionWorkServices } from '@/ORU_Section_Work/services/sectionWork.service'
import type { ListedBin } from '@/ORU_Widgets_Components/widgets/bin-list/bin-selection'
import { useBinsToWork } from './listing-bins/bins-to-work'

const SECTION_WORK = 'Section Work'

/** The bins that are to be capped before a department or a section is worked. */
export function BackroomToolSwBinsController(screen: Screen<'backroomToolSwBins'>) {
  const { deptNbr, zone: zoneName = '', aisle: aisleName = '', section: sectionName = '' } = screen.params

  // A department takes precedence: with deptNbr set, zone, aisle and section are ignored and only
  // that one department is asked for. This runs anew for each request, always with the place the
  // screen was opened for.
  const ask = () =>
    deptNbr
      ? logged(SECTION_WORK, AuditServicePublic.GetDeptBinAuditSummary, {
          allDepts: false,
          deptNbrs: [deptNbr],
          auditTypeList: [4, 7],
        })
      : logged(SECTION_WORK, SectionWorkServices.GetALBinAuditListForSectionWork, {
          zoneName,
          aisleName,
          sectionName,
        })

  return {
    instruction: text('scanToCapText'),
    department: '',
    notice: text('uncappedBinsMessage'),
    ...useBinsToWork(screen, {
      title: text('capText'),
      appSection: SECTION_WORK,
      known: takeFound(),
      ask: () => orNone(ask(), 200),
      whenDone: () => void screens.returnTo('main-sales-floor-tool'),
      whenFailed: inPopup('errBinList'),
    }),
  }
}

/** What section work found before it led here. */
function takeFound() {
  const bins = appCache().get<ListedBin[]>('bins')
  // Removed on reading, so that the list serves one visit. A later one finds nothing here and
  // asks, instead of showing bins that were capped meanwhile.
  appCache().remove('bins')
  return bins
}
