import { logged as loggedIn } from '@/ORU_Mobile/core/ask-back-end'
import type { WrapperOptions } from '@/ORU_SOAPClient/operation'
import type { Operation } from '@/ORU_SOAPClient/services/logging.service.public'

export const SECTION = 'Inventory Auditing'

/** Asks the back end for the signed-in user, and tells the usage log that it was for the annual inventory. */
export const logged = <Options extends WrapperOptions, Result>(
  operation: Operation<Options, Result>,
  fields: Omit<Options, 'user'>,
) => loggedIn(SECTION, operation, fields)
