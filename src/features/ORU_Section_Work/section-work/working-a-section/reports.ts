import dayjs from 'dayjs'
import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { appCache } from '@/core/app-cache'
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
  const { getStorage, setStorage } = appCache().localStorage()
  const audits = appCache().get<SectionWorkAudit[]>(key) ?? getStorage<SectionWorkAudit[]>(key) ?? []
  appCache().add(key, audits)
  const keep = () => setStorage(key, JSON.stringify(audits))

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
}

/**
 * Reports without an answer are checked before they are sent again. Otherwise, their items would be fetched twice.
 */
const reports = changesInDoubt<Report>({
  name: 'sectionReports',
  now: ({ audit }) => hasArrived(audit),
  isSentAgain: true,
})

/**
 * Checks whether a report has arrived: then all gets of one audit are items of this report. A single item proves
 * nothing, because it may also have been missing in another section. Some gets may have been fetched already, so not
 * all items are needed. A report without outs counts as arrived, because it isn't worth sending again.
 */
async function hasArrived({ auditEndDate, OutDetails }: SectionWorkAudit) {
  if (!OutDetails.length) return true
  const gets = await getsOf(asDay(dayjs(auditEndDate)))
  const isReported = (get: HuntEntry) => OutDetails.some((out) => isGetFor(out)(get))
  const others = new Set(gets.filter((get) => !isReported(get)).map(({ auditId }) => auditId))
  return gets.some(({ auditId }) => !others.has(auditId))
}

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

/** Sends the report of a closed section. If this fails, the report is kept and sent later. */
export function report(audit: SectionWorkAudit) {
  const sender = user.getUser()
  unsentAudits(sender).add(audit)
  handIn(audit, sender).catch(() => {})
}

const underWay = new Map<SectionWorkAudit, Promise<void>>()

/** Sends a report. Calls for a report that is already being sent share one request. */
function handIn(audit: SectionWorkAudit, sender: UserDetails): Promise<void> {
  const sent = underWay.get(audit) ?? send(audit, sender).finally(() => underWay.delete(audit))
  underWay.set(audit, sent)
  return sent
}

async function send(audit: SectionWorkAudit, sender: UserDetails) {
  const about = `${audit.aisleLocId} ${audit.auditEndDate}`
  const [arrived] = await reports.settle(about)
  if (!arrived) {
    const { SetSectionAuditDetails } = SectionWorkServices
    const sending = { about, name: audit.aisleLocName, before: false, after: true, audit }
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
