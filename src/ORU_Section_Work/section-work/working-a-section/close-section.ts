import { appCache } from '@/ORU_Mobile/core/app-cache'
import { succeeds } from '@/ORU_Mobile/core/ask-back-end'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { text } from '@/ORU_Mobile/core/text'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { SectionWorkServices } from '../../services/sectionWork.service'
import { logEvent } from './events'
import { localTime, type SectionWorkAudit } from './section-audit'
import { sectionInHand, type SectionPlace, type SectionWorkSection } from './section-in-hand'

/** Closes the section in hand and hands in the report on it. What went well is not done again on the next try. */
export async function closeSection() {
  const section = sectionInHand()!
  const isLeft = screens.whetherLeft()
  if (!(await succeeds(close(section), 'errorFinalizeSection'))) return
  $kvToastr.success(text('finalizeSectionSuccess'), 5000)
  if (!isLeft()) await screens.returnTo(section.impromptuAudit ? 'sectionWorkDepts' : 'sectionWorkCatg')
}

export const isClosed = ({ audit }: SectionWorkSection) => audit?.auditStatus === 'F'

async function close(section: SectionWorkSection) {
  if (!isClosed(section)) {
    const closed = SectionWorkServices.FinalizeSectionAudit({
      user: user.getUser(),
      place: section as SectionPlace,
    })
    logEvent('SECTION_WORK_FINALIZED', 'SYSTEM')
    await closed
    Object.assign(section.audit!, { auditStatus: 'F', auditEndDate: localTime() })
  }
  await handIn(section.audit!)
}

const UNSENT = 'sectionAudits'

/** The reports on closed sections that the store does not have yet. */
const unsent = () => appCache().get<readonly SectionWorkAudit[]>(UNSENT) ?? []

const others = (audit: SectionWorkAudit) => unsent().filter((one) => one !== audit)
const underWay = new Set<SectionWorkAudit>()

async function handIn(audit: SectionWorkAudit) {
  appCache().add(UNSENT, [...others(audit), audit])
  underWay.add(audit)
  const sent = SectionWorkServices.SetSectionAuditDetails({ user: user.getUser(), audit })
  logEvent('LOG_SET_SECTION_AUDIT_DETAILS', 'SYSTEM')
  await sent.finally(() => underWay.delete(audit))
  appCache().add(UNSENT, others(audit))
}

/** Tries again what did not arrive before its section was left. */
export const handInUnsent = () =>
  Promise.allSettled(
    unsent()
      .filter((audit) => !underWay.has(audit))
      .map(handIn),
  )
