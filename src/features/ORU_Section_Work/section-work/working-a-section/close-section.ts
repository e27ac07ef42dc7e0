import dayjs from 'dayjs'
import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { readAhead } from '@/back-end/read-ahead'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { repeatable, settled, succeeds } from '@/kit/changes'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import type { HuntEntry } from '../../services/adapters/sectionWork-adapter.service'
import { SectionWorkServices } from '../../services/sectionWork.service'
import { getsOf, isGetFor, report } from './reports'
import type { SectionPlace, SectionWorkSection } from './section'
import { asDay, daysSince, dropOuts, endAudit, type OutDetail, type SectionWorkAudit } from './section-audit'

/**
 * The associate can't cancel, because the section would be closed without its report, and no gets would be created.
 */
const wait = { canCancel: false }

/** Closes a section if it is ready for that. Its report is sent in the background. */
export async function closeSection(section: SectionWorkSection, isReady = async () => true) {
  const isLeft = screens.whetherLeft()
  const looking = readAhead(look(section))
  if (!(await isReady())) return
  const state = await answerTo(looking, 'errorFinalizeSection', { isChange: true, ...wait })
  if (!state || !(await areMissing(section, state.doubtful))) return
  const words = repeatable(section.aisleLoc!)
  if (!(await succeeds(words, () => close(section, state), 'errorFinalizeSection', wait))) return
  $kvToastr.success(text('finalizeSectionSuccess'), 5000)
  if (!isLeft()) await leaveSection(section)
}

export const leaveSection = ({ impromptuAudit }: SectionWorkSection) =>
  screens.returnTo(impromptuAudit ? 'sectionWorkDepts' : 'sectionWorkCatg')

export const isClosed = ({ audit }: SectionWorkSection) => audit?.auditStatus === 'F'

interface Closing extends Change {
  audit: SectionWorkAudit
}

/** Finds out whether a section was closed when no answer came: a closed section is no longer listed for an audit. */
const closings = changesInDoubt<Closing>({ name: 'sectionsClosed', now: ({ audit }) => isDue(audit) })

async function isDue({ departmentNo, aisleLocId }: SectionWorkAudit) {
  const deptNbrs = [String(departmentNo)]
  const { GetSectionAuditDetails } = SectionWorkServices
  const due = await GetSectionAuditDetails({ user: user.getUser(), deptNbrs, forApp: true })
  return due.some(({ sectionId }) => Number(sectionId) === aisleLocId)
}

/**
 * Sends the reports of sections that turn out to be closed, though their closing got no answer. Resolves to whether
 * there were any.
 */
export async function reportOnClosed(about = closings.all().map((closing) => closing.about)) {
  // The next associate has to wait for this, because the report belongs to the store of the section.
  const outcomes = await $oruLoading.quietly(Promise.allSettled(about.map((one) => closings.settle(one))))
  const closed = outcomes.flatMap((outcome) => (outcome.status === 'fulfilled' ? outcome.value : []))
  closed.forEach(tellClosed)
  return closed.length > 0
}

/**
 * Called before a section is started again. If it was closed after all, its outs belong to the previous report.
 * Resolves to false if that is unknown and the associate cancels.
 */
export async function settleClosing({ sectionId }: SectionPlace): Promise<boolean> {
  const closed = await settled(closings, Number(sectionId))
  closed?.forEach(tellClosed)
  return !!closed
}

/** Says that the section was closed. Otherwise the associate might work it again, and report its outs twice. */
function tellClosed({ audit, name }: Closing) {
  if (audit.auditStatus !== 'F') $kvToastr.success(text('wasRecorded', { '^^^': name }), 5000)
  end(audit)
}

interface State {
  /** Whether the section is still listed for an audit. */
  isListed: boolean
  /** Outs that a colleague may have reported already, and that may have been fetched since. */
  doubtful: readonly OutDetail[]
  /** All items to get, if the report will add some. */
  gets?: Promise<HuntEntry[]>
}

/**
 * Checks whether a colleague has closed the section meanwhile. Outs that are on the get list by now were reported by
 * the colleague, and leave this report. The others are doubtful: the colleague may have reported them and they were
 * fetched since, or only this associate has found them missing.
 */
async function look(section: SectionWorkSection): Promise<State> {
  const audit = section.audit!
  // An earlier attempt may have closed the section. If that is unknown, closing it again does no harm.
  await reportOnClosed([audit.aisleLocId])
  if (isClosed(section)) return { isListed: false, doubtful: [] }
  const gets = audit.OutDetails.length ? readAhead(getsSince(audit)) : undefined
  const isListed = await isDue(audit)
  if (isListed || !gets) return { isListed, doubtful: [], gets }
  const here = (await gets).filter(({ aisleLocationName }) => aisleLocationName === audit.aisleLocName)
  dropOuts(
    audit,
    audit.OutDetails.filter((out) => here.some(isGetFor(out))),
  )
  // A missing entry doesn't mean that a colleague has closed an unplanned audit.
  return { isListed, doubtful: section.impromptuAudit ? [] : [...audit.OutDetails], gets }
}

/** All items to get since the section was begun, which may have been before midnight. */
async function getsSince({ auditStartDate }: SectionWorkAudit) {
  const days = daysSince(asDay(dayjs(auditStartDate)))
  return (await Promise.all(days.map(getsOf))).flat()
}

/**
 * Asks whether these items are still missing. Resolves to false if the associate closes the question without an
 * answer.
 */
async function areMissing({ audit, aisleLoc }: SectionWorkSection, outs: readonly OutDetail[]) {
  if (!outs.length) return true
  const names = outs.map(({ itemDescription }) => itemDescription).join('\n')
  const isMissing = await askYesOrNo(aisleLoc!, `${text('stillMissing')}\n\n${names}`)
  if (isMissing === false) dropOuts(audit!, outs)
  return isMissing !== undefined
}

async function close(section: SectionWorkSection, { isListed, gets }: State) {
  if (isClosed(section)) return
  const audit = section.audit!
  const place = section as SectionPlace
  const name = `${place.aisleLoc}: ${text('finalizeSec')}`
  // Without an entry in the list of audits, the list can't show later whether the section was closed.
  const closing = { about: audit.aisleLocId, name, before: true, after: isListed ? false : undefined, audit }
  await closings.make(closing, () =>
    SectionWorkServices.FinalizeSectionAudit({ user: user.getUser(), place }),
  )
  end(audit, gets)
}

/**
 * Ends the audit and sends its report. Several screens may find out at the same time that a section is closed, so
 * this happens only once.
 */
function end(audit: SectionWorkAudit, gets?: State['gets']) {
  if (audit.auditStatus === 'F') return
  endAudit(audit)
  report(audit, gets)
}
