import type { WrapperOptions } from '@/back-end/operation'
import type { Operation } from '@/back-end/operations/logging'
import { loggedTogether } from '@/kit/ask-back-end'

export const SECTION = 'Inventory Auditing'

/** Runs an operation for the signed-in user, and logs it under the annual inventory. */
export const loggedInAudit = <Options extends WrapperOptions, Result>(
  operation: Operation<Options, Result>,
  fields: Omit<Options, 'user'>,
) => loggedTogether(SECTION, { eventType: 'ANNUAL', ...fields })(operation, fields)
