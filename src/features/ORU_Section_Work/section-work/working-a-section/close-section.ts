import { wasUnanswered } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user, type UserDetails } from '@/core/user'
import { succeeds } from '@/kit/ask-back-end'
import { SectionWorkServices } from '../../services/sectionWork.service'
import { logEvent } from './events'
import { reportTime, today, type OutDetail, type SectionWorkAudit } from './section-audit'
import { endRuns, type SectionPlace, type SectionWorkSection } from './section-in-hand'
import { unsentAudits } from './unsent-audits'

/** Closes a section and hands in the report on it. What went well is not done again on the next try. */
export async function closeSection(section: SectionWorkSection) {
  const isLeft = screens.whetherLeft()
  // Given up half-way, it would be closed without its items to get.
  if (!(await succeeds(close(section), 'errorFinalizeSection', { canCancel: false }))) return
  $kvToastr.success(text('finalizeSectionSuccess'), 5000)
  if (!isLeft()) await leaveSection(section)
}

export const leaveSection = ({ impromptuAudit }: SectionWorkSection) =>
  screens.returnTo(impromptuAudit ? 'sectionWorkDepts' : 'sectionWorkCatg')

export const isClosed = ({ audit }: SectionWorkSection) => audit?.auditStatus === 'F'

/** What is found in it now would be reported to nobody. */
export const isOver = (section: SectionWorkSection) =>
  isClosed(section) && !unsentAudits().all.includes(section.audit!)

async function close(section: SectionWorkSection) {
  const closer = user.getUser()
  const audit = section.audit!
  if (!isClosed(section)) {
    const place = section as SectionPlace
    await SectionWorkServices.FinalizeSectionAudit({ user: closer, place })
    Object.assign(audit, { auditStatus: 'F', auditEndDate: reportTime() })
    endRuns(section)
    unsentAudits(closer).add(audit)
  }
  // It may have arrived after the associate had left.
  if (unsentAudits(closer).all.includes(audit)) await handIn(audit, closer)
}

const underWay = new Map<SectionWorkAudit, Promise<void>>()

/** However often it is asked for, a report is sent once at a time. */
function handIn(audit: SectionWorkAudit, sender: UserDetails): Promise<void> {
  const sent = underWay.get(audit) ?? send(audit, sender).finally(() => underWay.delete(audit))
  underWay.set(audit, sent)
  return sent
}

/** The reports that got no answer. */
const inDoubt = new WeakSet<SectionWorkAudit>()

async function send(audit: SectionWorkAudit, sender: UserDetails) {
  const unsent = unsentAudits(sender)
  if (!(inDoubt.has(audit) && (await hasArrived(audit, sender)))) {
    const sent = SectionWorkServices.SetSectionAuditDetails({ user: sender, audit })
    logEvent('LOG_SET_SECTION_AUDIT_DETAILS', 'SYSTEM')
    await sent.catch((failure) => {
      if (wasUnanswered(failure)) inDoubt.add(audit)
      throw failure
    })
  }
  unsent.remove(audit)
}

/** Whether all that it tells of is to be fetched already. Sent twice, it would be fetched twice. */
async function hasArrived({ departmentNo, aisleLocName, OutDetails }: SectionWorkAudit, asker: UserDetails) {
  const { huntSectionByDepartments } = SectionWorkServices
  const which = { deptNumber: String(departmentNo), auditDate: today() }
  const gets = await huntSectionByDepartments({ user: asker, ...which }).catch(() => [])
  const isListed = ({ itemNumber, taskType }: OutDetail) =>
    gets.some(
      (get) =>
        Number(get.itemNumber) === itemNumber &&
        get.taskType === taskType &&
        get.aisleLocationName === aisleLocName,
    )
  return OutDetails.length > 0 && OutDetails.every(isListed)
}

/** Tries again what did not arrive before its section was left. Each report names who made it. */
export const handInUnsent = () =>
  Promise.allSettled(unsentAudits().all.map((audit) => handIn(audit, user.getUser())))
