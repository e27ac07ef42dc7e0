import { url } from '@/back-end/operation'
import { auditId } from '@/back-end/operations/annual-audit'

export { unlessEmpty } from '@/back-end/service-error'

/**
 * The fields that every request to the inventory-auditing services needs: the service family and the current audit.
 */
export const inAudit = <Family extends string>(family: Family) => ({
  dpdomain: `InvAudit.${family}` as const,
  auditId: auditId(),
})

/** Builds a query string from the values that are known. */
export function query(values: Record<string, string | number | undefined>): string {
  const known = Object.entries(values).filter(([, value]) => value !== undefined && value !== '')
  return known.map(([name, value], place) => (place ? '&' : '?') + url`${name}=${value!}`).join('')
}
