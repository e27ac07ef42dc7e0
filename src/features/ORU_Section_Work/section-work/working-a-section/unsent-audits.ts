import { appCache } from '@/core/app-cache'
import { user } from '@/core/user'
import type { SectionWorkAudit } from './section-audit'

/** The reports on closed sections that the store does not have yet. They outlive the app, and wait for their store. */
export function unsentAudits({ country, site } = user.getUser()) {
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
      audits.splice(audits.indexOf(audit), 1)
      keep()
    },
  }
}
