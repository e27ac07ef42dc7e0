import type { WrapperOptions } from '@/back-end/operation'
import type { Operation } from '@/back-end/operations/logging'
import { appCache } from '@/core/app-cache'
import { user, type UserDetails } from '@/core/user'
import { loggedTogether } from '@/kit/ask-back-end'

export const SECTION = 'Inventory Auditing'

/** Asks the back end for the signed-in user, and tells the usage log that it was for the annual inventory. */
export const loggedInAudit = <Options extends WrapperOptions, Result>(
  operation: Operation<Options, Result>,
  fields: Omit<Options, 'user'>,
  asker?: UserDetails,
) => loggedTogether(SECTION, { eventType: 'ANNUAL', ...fields }, asker)(operation, fields)

/** Whose work it is, and in which audit. Both may have changed before all of it is given back. */
export interface Holder {
  asker: UserDetails
  auditId?: string
}

export const holderNow = (): Holder => ({ asker: user.getUser(), auditId: appCache().get('invAuditId') })
