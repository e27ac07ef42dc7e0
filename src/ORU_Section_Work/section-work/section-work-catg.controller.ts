/*
 * Lists the sections to audit in the chosen departments and sends the associate on to work one.
 * Opening the screen lays down the section in hand, then asks for the list. A scanned label and a
 * tapped entry with a section both go through start, which finds the place and starts it; a scan
 * then leads to sectionWorkCheckMod, a tap to sectionWorkScanAL.
 */
import { useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { inPopup } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import type { SectionAuditEntry } from '../services/adapters/sectionWork-adapter.service'
import { SectionWorkServices } from '../services/sectionWork.service'
import { logEvent } from './working-a-section/events'
import { laySectionDown, takeSection } from './working-a-section/section-in-hand'
import { findSection, startSection } from './working-a-section/start-section'
import { leavingBy } from './working-a-section/way-back'

/** The sections of a department that are to be audited: one is tapped, or its label is scanned. */
export function SectionWorkCatgController(screen: Screen<'sectionWorkCatg'>) {
  const { deptNbrs = '', huntsCount = '0' } = screen.params
  // '12,14' becomes two departments: both are asked for, while the heading shows just the first.
  const departments = deptNbrs.split(',')
  const about = { departments }

  const sections = useAnswer(screen, {
    ask() {
      const asked = SectionWorkServices.GetSectionAuditDetails({
        user: user.getUser(),
        deptNbrs: departments,
      })
      logEvent('DEPT_SELECTED', 'SYSTEM', about)
      return asked
    },
    whenAnswered(found) {
      // An empty list leads away only when there are no hunts either: with huntsCount '2' the
      // screen stays.
      if (found.length || Number(huntsCount) > 0) return
      $kvToastr.success(text('noAuditsOrGets'), 3000)
      leave()
    },
    whenFailed: inPopup('errSecAuditDet'),
  })
  laySectionDown()
  void sections.ask()

  screen.header(() => ({ title: text('sectionWork'), back: leavingBy(leave) }))
  screen.on('scanned', async (label = '') => {
    logEvent('AL_SELECTED', 'SCANNED', about)
    if (await start(label)) void $stateLoader.go('sectionWorkCheckMod')
  })

  /** One that nobody had planned may be worked, too. */
  async function start(label: string) {
    const place = await findSection(label, about)
    if (!place) return false
    // While the list has no answer yet this is undefined, and the section counts as unplanned.
    const isListed = sections.answer?.some(({ sectionId }) => sectionId === place.sectionId)
    if (!isListed) logEvent('IMPROMPTU_AUDIT_STARTED', 'SYSTEM', about)
    return startSection(place, !isListed)
  }

  return {
    sections,
    department: `${text('deptText')} ${departments[0]}`,

    /** Its label is to prove that the associate stands before it. A modular without a place gets one there. */
    async choose({ sectionId, modulars }: SectionAuditEntry) {
      logEvent('AL_SELECTED', 'CLICKED', about)
      // Without a sectionId there is nothing to find or start, so the modulars are taken in hand
      // and the scan screen follows directly.
      if (!sectionId) takeSection({ modulars })
      if (!sectionId || (await start(sectionId))) void $stateLoader.go('sectionWorkScanAL')
    },
  }
}

const leave = () => void screens.returnTo('sectionWorkDepts')
