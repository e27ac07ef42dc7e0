import { callRest } from '@/back-end/operation'
import { checkRestResponseForRefusal } from '@/back-end/transport/reply-check'
import type { UserDetails } from '@/core/user'
import { entries } from './adapters/entries'
import { inAudit, unlessEmpty } from './audit-call'

type Family = 'RestServices' | 'ItemTaskServices' | 'AuditStatusServices' | 'CounterSumServices'

/** Reads a list from an inventory-auditing service. `element` is the field of the reply that has the entries. */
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
        adapter(sent) {
          // The reply may have an error in place of the entries.
          const refusal = checkRestResponseForRefusal(sent)
          if (refusal) throw refusal
          return entries<object>(sent).map(adapt)
        },
      }),
      [],
    )
