import { url } from '@/back-end/operation'
import { appCache } from '@/core/app-cache'

export { unlessEmpty } from '@/back-end/service-error'

/** What a request to the inventory-auditing services names: its family, and the audit under way. */
export const inAudit = <Family extends string>(family: Family) => ({
  dpdomain: `InvAudit.${family}` as const,
  auditId: appCache().get<string>('invAuditId'),
})

/** What narrows a question down, as far as it is known. */
export function query(values: Record<string, string | number | undefined>): string {
  const known = Object.entries(values).filter(([, value]) => value !== undefined && value !== '')
  return known.map(([name, value], place) => (place ? '&' : '?') + url`${name}=${value!}`).join('')
}
