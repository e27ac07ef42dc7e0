import dayjs from 'dayjs'
import { changesInDoubt } from '@/back-end/former-doubts'
import { appCache } from '@/core/app-cache'
import { user, type UserDetails } from '@/core/user'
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

/** What arrives twice would be fetched twice. */
const reports = changesInDoubt<{ about: string; audit: SectionWorkAudit }>({
  name: 'sectionReports',
  outlivesTheApp: true,
  cameAbout: ({ audit }) => hasArrived(audit),
})

/** Some of what a report tells of may have been fetched already. One that tells of nothing is not worth a second. */
async function hasArrived({ departmentNo, aisleLocName, auditEndDate, OutDetails }: SectionWorkAudit) {
  if (!OutDetails.length) return true
  const gets = await SectionWorkServices.huntSectionByDepartments({
    user: user.getUser(),
    deptNumber: String(departmentNo),
    auditDate: asDay(dayjs(auditEndDate)),
    forApp: true,
  })
  const isListed = ({ itemNumber, taskType }: OutDetail) =>
    gets.some(
      (get) =>
        Number(get.itemNumber) === itemNumber &&
        get.taskType === taskType &&
        get.aisleLocationName === aisleLocName,
    )
  return OutDetails.some(isListed)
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
    const sent = reports.make({ about, audit }, () => SetSectionAuditDetails({ user: sender, audit }))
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
