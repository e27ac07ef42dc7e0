/*
 * Builds GET requests for lists in two steps: first the user, service family and URL suffix, then
 * the element to read and the function that adapts each entry. An empty array is handed to
 * unlessEmpty as its fallback.
 */
import { callRest } from '@/ORU_SOAPClient/operation'
import type { UserDetails } from '@/ORU_Widgets_Components/components/user/user'
import { entries } from './adapters/entries'
import { inAudit, unlessEmpty } from './audit-call'

type Family = 'RestServices' | 'ItemTaskServices' | 'AuditStatusServices' | 'CounterSumServices'

/** Reads what a service lists under this element. */
export const list =
  (user: UserDetails, family: Family, urlSuffix: string) =>
  <T>(element: string, adapt: (sent: object) => T) =>
    unlessEmpty(
      callRest<T[]>({
        user,
        ...inAudit(family),
        reads: element,
        method: 'GET',
        urlSuffix,
        adapter: (sent) => entries<object>(sent).map(adapt),
      }),
      [],
    )
