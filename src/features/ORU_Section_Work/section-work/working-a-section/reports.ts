import dayjs from 'dayjs'
import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { appCache } from '@/core/app-cache'
import { user, type UserDetails } from '@/core/user'
import type { HuntEntry } from '../../services/adapters/sectionWork-adapter.service'
import { SectionWorkServices } from '../../services/sectionWork.service'
import { logEvent } from './events'
import { asDay, type OutDetail, type SectionWorkAudit } from './section-audit'

/** The reports on closed sections that the store does not have yet. They outlive the app, and wait for their store. */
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

/** What arrives twice would be fetched twice. */
const reports = changesInDoubt<Report>({ name: 'sectionReports', now: ({ audit }) => hasArrived(audit) })

/**
 * A report has arrived when all gets of some audit stand in it. Their items alone don't tell: the same one may have been
 * missed in another section, too. Some may have been fetched already. A report without outs is not worth a second try.
 */
async function hasArrived({ auditEndDate, OutDetails }: SectionWorkAudit) {
  if (!OutDetails.length) return true
  const gets = await getsOf(asDay(dayjs(auditEndDate)))
  const isReported = (get: HuntEntry) => OutDetails.some((out) => isGetFor(out)(get))
  const others = new Set(gets.filter((get) => !isReported(get)).map(({ auditId }) => auditId))
  return gets.some(({ auditId }) => !others.has(auditId))
}

/** The same item may have been missed in another section, too. */
export const isGetFor =
  ({ itemNumber, taskType }: OutDetail) =>
  (get: HuntEntry) =>
    Number(get.itemNumber) === itemNumber && get.taskType === taskType

/** What is to be fetched in the whole store. An item is listed in its own department, wherever it was missed. */
export async function getsOf(auditDate: string) {
  const asked = { user: user.getUser(), auditDate, forApp: true } as const
  const departments = await SectionWorkServices.GetHuntDeptSummary(asked)
  const lists = departments.map(({ departmentNo }) =>
    SectionWorkServices.huntSectionByDepartments({ ...asked, deptNumber: String(departmentNo) }),
  )
  return (await Promise.all(lists)).flat()
}

/** Hands in the report on a section that was closed. What doesn't arrive is handed in later on. */
export function report(audit: SectionWorkAudit) {
  const sender = user.getUser()
  unsentAudits(sender).add(audit)
  handIn(audit, sender).catch(() => {})
}

const underWay = new Map<SectionWorkAudit, Promise<void>>()

/** However often it is asked for, a report is sent once at a time. */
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

/** Tells whether one has arrived. Each names who made it. */
export async function handInUnsent(): Promise<boolean> {
  const sender = user.getUser()
  const sent = await Promise.allSettled(unsentAudits(sender).all.map((audit) => handIn(audit, sender)))
  return sent.some(({ status }) => status === 'fulfilled')
}
