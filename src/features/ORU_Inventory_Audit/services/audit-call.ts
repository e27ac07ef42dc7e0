import { list } from '@/back-end/adapters/base'
import { callRest, url } from '@/back-end/operation'
import { auditId } from '@/back-end/operations/annual-audit'
import { unlessEmpty } from '@/back-end/service-error'
import type { UserDetails } from '@/core/user'

type Reading<T> = Parameters<typeof callRest<T>>[0] & { adapter: (content: any) => T }

/**
 * Reads from an inventory-auditing service. If there is nothing to tell, the reply is empty, or lacks the element, or
 * the element is empty. The adapter gets an empty record then.
 */
export const read = <T>(call: Reading<T>): Promise<T> => unlessEmpty(callRest<T>(call), call.adapter({}))

/** Reads a list. `element` is the field of the reply that has the entries. */
export const readList =
  (user: UserDetails, family: Family, urlSuffix: string, headers?: Record<string, string>) =>
  <T>(element: string, adapt: (sent: object) => T) =>
    read<T[]>({
      user,
      ...inAudit(family),
      reads: element,
      method: 'GET',
      urlSuffix,
      headers,
      adapter: (sent) => list<object>(sent).map(adapt),
    })

type Family =
  'AuditSchedule' | 'RestServices' | 'ItemTaskServices' | 'AuditStatusServices' | 'CounterSumServices'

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
