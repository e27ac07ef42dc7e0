import { changesInDoubt } from '@/back-end/former-doubts'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { succeeds } from '@/kit/changes'
import { SectionWorkServices } from '../../services/sectionWork.service'
import { report } from './reports'
import type { SectionPlace, SectionWorkSection } from './section'
import { endAudit, type SectionWorkAudit } from './section-audit'

/** Closes a section. The report on it follows by itself. */
export async function closeSection(section: SectionWorkSection) {
  const isLeft = screens.whetherLeft()
  // Given up half-way, it would be closed without its items to get.
  const closed = close(section)
  if (!(await succeeds(section.aisleLoc!, closed, 'errorFinalizeSection', { canCancel: false }))) return
  $kvToastr.success(text('finalizeSectionSuccess'), 5000)
  if (!isLeft()) await leaveSection(section)
}

export const leaveSection = ({ impromptuAudit }: SectionWorkSection) =>
  screens.returnTo(impromptuAudit ? 'sectionWorkDepts' : 'sectionWorkCatg')

export const isClosed = ({ audit }: SectionWorkSection) => audit?.auditStatus === 'F'

const ANY = 'any section'

/** A section that is closed is not among those that are to be audited. */
const closings = changesInDoubt<{ about: (string | number)[]; audit: SectionWorkAudit }>({
  name: 'sectionsClosed',
  outlivesTheApp: true,
  async cameAbout({ audit }) {
    const deptNbrs = [String(audit.departmentNo)]
    const { GetSectionAuditDetails } = SectionWorkServices
    const open = await GetSectionAuditDetails({ user: user.getUser(), deptNbrs, forApp: true })
    return !open.some(({ sectionId }) => Number(sectionId) === audit.aisleLocId)
  },
})

/** Reports on sections that were closed though no answer came, if there are any. Fails as long as nobody can tell. */
export async function settleClosings(about: string | number = ANY): Promise<boolean> {
  // The report belongs to the store where it was closed.
  const closed = await $oruLoading.quietly(closings.settle(about))
  for (const { audit } of closed) end(audit)
  return closed.length > 0
}

async function close(section: SectionWorkSection) {
  const audit = section.audit!
  await settleClosings(audit.aisleLocId)
  if (isClosed(section)) return
  const place = section as SectionPlace
  await closings.make({ about: [audit.aisleLocId, ANY], audit }, () =>
    SectionWorkServices.FinalizeSectionAudit({ user: user.getUser(), place }),
  )
  end(audit)
}

/** Once, though several screens may find out at the same time that a section is closed. */
function end(audit: SectionWorkAudit) {
  if (audit.auditStatus === 'F') return
  endAudit(audit)
  report(audit)
}
