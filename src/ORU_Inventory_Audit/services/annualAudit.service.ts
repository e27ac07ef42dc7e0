import { catalogOperations } from './catalog.operations'
import { mismatchOperations } from './mismatch.operations'
import { printOperations } from './print.operations'
import { taskOperations } from './task.operations'

/** The back end of the annual inventory. */
export const AnnualAuditServices = {
  ...taskOperations,
  ...mismatchOperations,
  ...printOperations,
  ...catalogOperations,
}
