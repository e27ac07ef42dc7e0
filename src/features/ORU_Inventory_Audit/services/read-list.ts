import { list } from '@/back-end/adapters/base'
import { callRest } from '@/back-end/operation'
import type { Headers } from '@/back-end/transport/http'
import type { UserDetails } from '@/core/user'
import { inAudit, unlessEmpty } from './audit-call'

type Family =
  'AuditSchedule' | 'RestServices' | 'ItemTaskServices' | 'AuditStatusServices' | 'CounterSumServices'

/** Reads a list from an inventory-auditing service. `element` is the field of the reply that has the entries. */
export const readList =
  (user: UserDetails, family: Family, urlSuffix: string, headers?: Headers) =>
  <T>(element: string, adapt: (sent: object) => T) =>
    unlessEmpty(
      callRest<T[]>({
        user,
        ...inAudit(family),
        reads: element,
        method: 'GET',
        urlSuffix,
        headers,
        adapter: (sent) => list<object>(sent).map(adapt),
      }),
      [],
    )
