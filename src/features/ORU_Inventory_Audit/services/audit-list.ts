import { callRest } from '@/back-end/operation'
import { checkRestResponseForRefusal } from '@/back-end/transport/reply-check'
import type { UserDetails } from '@/core/user'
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
        adapter(sent) {
          // An error may stand where the entries would.
          const refusal = checkRestResponseForRefusal(sent)
          if (refusal) throw refusal
          return entries<object>(sent).map(adapt)
        },
      }),
      [],
    )
