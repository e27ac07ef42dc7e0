import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { askedBefore } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { repeatable, settled, succeeds } from '@/kit/changes'
import { SectionWorkServices } from '../../services/sectionWork.service'
import { report } from './reports'
import type { SectionPlace, SectionWorkSection } from './section'
import { endAudit, type SectionWorkAudit } from './section-audit'

/** Closes a section. The report on it follows by itself. */
export async function closeSection(section: SectionWorkSection) {
  const isLeft = screens.whetherLeft()
  // Given up half-way, it would be closed without its items to get.
  const closed = close(section)
  const words = repeatable(section.aisleLoc!)
  if (!(await succeeds(words, closed, 'errorFinalizeSection', { canCancel: false }))) return
  $kvToastr.success(text('finalizeSectionSuccess'), 5000)
  if (!isLeft()) await leaveSection(section)
}

export const leaveSection = ({ impromptuAudit }: SectionWorkSection) =>
  screens.returnTo(impromptuAudit ? 'sectionWorkDepts' : 'sectionWorkCatg')

export const isClosed = ({ audit }: SectionWorkSection) => audit?.auditStatus === 'F'

interface Closing extends Change {
  audit: SectionWorkAudit
}

/** A section that is closed is not among those that are to be audited. */
const closings = changesInDoubt<Closing>({ name: 'sectionsClosed', now: ({ audit }) => isDue(audit) })

async function isDue({ departmentNo, aisleLocId }: SectionWorkAudit) {
  const deptNbrs = [String(departmentNo)]
  const { GetSectionAuditDetails } = SectionWorkServices
  const due = await GetSectionAuditDetails({ user: user.getUser(), deptNbrs, forApp: true })
  return due.some(({ sectionId }) => Number(sectionId) === aisleLocId)
}

/**
 * Reports on sections that were closed though no answer came, as far as anybody can tell by now. Answers whether there
 * were any.
 */
export async function reportOnClosed(about = closings.all().map((closing) => closing.about)) {
  // The report belongs to the store where it was closed.
  const settled = await $oruLoading.quietly(Promise.allSettled(about.map((one) => closings.settle(one))))
  const closed = settled.flatMap((outcome) => (outcome.status === 'fulfilled' ? outcome.value : []))
  closed.forEach(tellClosed)
  return closed.length > 0
}

/**
 * Comes before a section is begun anew: what was found there belongs to the former report, if the section was closed.
 * Answers false when nobody can tell, and the associate leaves it at that.
 */
export async function settleClosing({ sectionId }: SectionPlace): Promise<boolean> {
  const closed = await settled(closings, Number(sectionId))
  closed?.forEach(tellClosed)
  return !!closed
}

/** Whoever doesn't hear of it would work the whole section again, and report its outs a second time. */
function tellClosed({ audit, name }: Closing) {
  if (audit.auditStatus !== 'F') $kvToastr.success(text('wasRecorded', { '^^^': name }), 5000)
  end(audit)
}

async function close(section: SectionWorkSection) {
  const audit = section.audit!
  // A former try may have closed it. If nobody can tell, it does no harm to close it once more.
  await reportOnClosed([audit.aisleLocId])
  if (isClosed(section)) return
  // One that nobody had planned may not be listed at all: then the list can't tell that it was closed.
  const isListed = !section.impromptuAudit || (await askedBefore(isDue(audit)))
  const place = section as SectionPlace
  const name = `${place.aisleLoc}: ${text('finalizeSec')}`
  const closing = { about: audit.aisleLocId, name, before: true, after: isListed ? false : undefined, audit }
  await closings.make(closing, () =>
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
