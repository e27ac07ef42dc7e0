import dayjs from 'dayjs'
import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { readAhead } from '@/back-end/read-ahead'
import { keptOnDevice } from '@/core/app-cache'
import { $oruLoading } from '@/core/overlays/loading'
import { user, type UserDetails } from '@/core/user'
import type { HuntEntry } from '../../services/adapters/sectionWork-adapter.service'
import { SectionWorkServices } from '../../services/sectionWork.service'
import { logEvent } from './events'
import { asDay, type OutDetail, type SectionWorkAudit } from './section-audit'

/**
 * The reports that the back end doesn't have yet. They are kept on the device for each store, even if the app
 * restarts.
 */
function unsentAudits({ country, site }: UserDetails) {
  const key = `sectionAudits/${country}/${site}`
  const { entry: audits, keep } = keptOnDevice<SectionWorkAudit[]>(key, [])

  return {
    all: [...audits],

    add(audit: SectionWorkAudit) {
      if (!audits.includes(audit)) audits.push(audit)
      keep()
    },

    remove(audit: SectionWorkAudit) {
      if (audits.includes(audit)) audits.splice(audits.indexOf(audit), 1)
      keep()
    },
  }
}

interface Report extends Change {
  audit: SectionWorkAudit
  /** The numbers of the audits whose gets were listed before. */
  listed?: HuntEntry['auditId'][]
}

/**
 * Reports without an answer are checked before they are sent again. Otherwise, their items would be fetched twice.
 */
const reports = changesInDoubt<Report>({
  name: 'sectionReports',
  now: hasArrived,
  isSentAgain: true,
})

/**
 * Checks whether a report has arrived: then all gets of a new audit are items of this report. A single item proves
 * nothing, because it may also have been missing in another section. Some gets may have been fetched already, so not
 * all items are needed. A report without outs counts as arrived, because it isn't worth sending again.
 */
async function hasArrived({ audit, listed = [] }: Report) {
  const { OutDetails } = audit
  if (!OutDetails.length) return true
  const gets = await getsBeside(audit)
  const isReported = (get: HuntEntry) => OutDetails.some((out) => isGetFor(out)(get))
  const others = new Set([...listed, ...gets.filter((get) => !isReported(get)).map(({ auditId }) => auditId)])
  return gets.some(({ auditId }) => !others.has(auditId))
}

/** The gets on the day of a report. Without outs, the report adds none, and nobody has to know. */
const getsBeside = async ({ auditEndDate, OutDetails }: SectionWorkAudit) =>
  OutDetails.length ? getsOf(asDay(dayjs(auditEndDate))) : []

/** Compares only the item and the task type. The get may come from another section in which the item was missing. */
export const isGetFor =
  ({ itemNumber, taskType }: OutDetail) =>
  (get: HuntEntry) =>
    Number(get.itemNumber) === itemNumber && get.taskType === taskType

/** All items to get in the store. Each item is listed under its own department, wherever it was missing. */
export async function getsOf(auditDate: string) {
  const asked = { user: user.getUser(), auditDate, forApp: true } as const
  const departments = await SectionWorkServices.GetHuntDeptSummary(asked)
  const lists = departments.map(({ departmentNo }) =>
    SectionWorkServices.huntSectionByDepartments({ ...asked, deptNumber: String(departmentNo) }),
  )
  return (await Promise.all(lists)).flat()
}

/**
 * Sends the report of a closed section. If this fails, the report is kept and sent later. `gets` are those that were
 * listed before, if they have been read already.
 */
export function report(audit: SectionWorkAudit, gets?: Promise<HuntEntry[]>) {
  const sender = user.getUser()
  unsentAudits(sender).add(audit)
  handIn(audit, sender, gets).catch(() => {})
}

const underWay = new Map<SectionWorkAudit, Promise<void>>()

/** Sends a report. Calls for a report that is already being sent share one request. */
function handIn(audit: SectionWorkAudit, sender: UserDetails, gets?: Promise<HuntEntry[]>): Promise<void> {
  const sent = underWay.get(audit) ?? send(audit, sender, gets).finally(() => underWay.delete(audit))
  underWay.set(audit, sent)
  return sent
}

async function send(audit: SectionWorkAudit, sender: UserDetails, gets = readAhead(getsBeside(audit))) {
  const about = `${audit.aisleLocId} ${audit.auditEndDate}`
  const [arrived] = await reports.settle(about)
  if (!arrived) {
    const { SetSectionAuditDetails } = SectionWorkServices
    // The next associate may work in another store, so they wait until the report is on its way.
    const before = gets.catch(() => getsBeside(audit)).catch(() => [])
    const listed = (await $oruLoading.quietly(before)).map(({ auditId }) => auditId)
    const sending = { about, name: audit.aisleLocName, before: false, after: true, audit, listed }
    const sent = reports.make(sending, () => SetSectionAuditDetails({ user: sender, audit }))
    logEvent('LOG_SET_SECTION_AUDIT_DETAILS', 'SYSTEM')
    await sent
  }
  unsentAudits(sender).remove(audit)
}

/** Sends all reports that are still on the device. Resolves to whether any has arrived. */
export async function handInUnsent(): Promise<boolean> {
  const sender = user.getUser()
  const sent = await Promise.allSettled(unsentAudits(sender).all.map((audit) => handIn(audit, sender)))
  return sent.some(({ status }) => status === 'fulfilled')
}
