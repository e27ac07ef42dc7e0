import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { repeatable, settled, succeeds } from '@/kit/changes'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import { SectionWorkServices } from '../../services/sectionWork.service'
import { getsOf, isGetFor, report } from './reports'
import type { SectionPlace, SectionWorkSection } from './section'
import { dropOuts, endAudit, today, type OutDetail, type SectionWorkAudit } from './section-audit'

/** Given up half-way, a section would be closed without its items to get. */
const wait = { canCancel: false }

/** Closes a section. The report on it follows by itself. */
export async function closeSection(section: SectionWorkSection) {
  const isLeft = screens.whetherLeft()
  const state = await answerTo(look(section), 'errorFinalizeSection', { isChange: true, ...wait })
  if (!state || !(await areMissing(section, state.doubtful))) return
  const words = repeatable(section.aisleLoc!)
  if (!(await succeeds(words, close(section, state), 'errorFinalizeSection', wait))) return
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

interface State {
  /** Whether the section is still to be audited. */
  isListed: boolean
  /** What a colleague may have reported and fetched already. */
  doubtful: readonly OutDetail[]
}

/**
 * A colleague may have closed the section meanwhile. The outs that they have reported are among the gets, and leave this
 * report. All others are in doubt: either the colleague has reported them and they were fetched since, or only this
 * associate has seen that they are missing.
 */
async function look(section: SectionWorkSection): Promise<State> {
  const audit = section.audit!
  // A former try may have closed it. If nobody can tell, it does no harm to close it once more.
  await reportOnClosed([audit.aisleLocId])
  const isListed = !isClosed(section) && (await isDue(audit))
  if (isClosed(section) || isListed || !audit.OutDetails.length) return { isListed, doubtful: [] }
  const gets = (await getsOf(today())).filter(
    ({ aisleLocationName }) => aisleLocationName === audit.aisleLocName,
  )
  dropOuts(
    audit,
    audit.OutDetails.filter((out) => gets.some(isGetFor(out))),
  )
  // An audit that nobody had planned is never listed, so that tells nothing of a colleague. Only old outs are in doubt.
  const mayBeFetched = !section.impromptuAudit || section.isTakenOver
  return { isListed, doubtful: mayBeFetched ? [...audit.OutDetails] : [] }
}

/** Answers false when the associate leaves it open whether these are still missing. */
async function areMissing({ audit, aisleLoc }: SectionWorkSection, outs: readonly OutDetail[]) {
  if (!outs.length) return true
  const names = outs.map(({ itemDescription }) => itemDescription).join('\n')
  const isMissing = await askYesOrNo(aisleLoc!, `${text('stillMissing')}\n\n${names}`)
  if (isMissing === false) dropOuts(audit!, outs)
  return isMissing !== undefined
}

async function close(section: SectionWorkSection, { isListed }: State) {
  if (isClosed(section)) return
  const audit = section.audit!
  const place = section as SectionPlace
  const name = `${place.aisleLoc}: ${text('finalizeSec')}`
  // Where no list has it, the list can't tell that it was closed.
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
