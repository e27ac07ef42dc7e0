import type { WrapperOptions } from '@/back-end/operation'
import type { Operation } from '@/back-end/operations/logging'
import { loggedTogether } from '@/kit/ask-back-end'

export const SECTION = 'Inventory Auditing'

/** Asks the back end for the signed-in user, and tells the usage log that it was for the annual inventory. */
export const loggedInAudit = <Options extends WrapperOptions, Result>(
  operation: Operation<Options, Result>,
  fields: Omit<Options, 'user'>,
) => loggedTogether(SECTION, { eventType: 'ANNUAL', ...fields })(operation, fields)
