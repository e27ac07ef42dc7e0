import { binOperations } from './bin.operations'
import { catalogOperations } from './catalog.operations'
import { furtherOperations } from './further.operations'
import { inventoryDayOperations } from './inventory-day.operations'
import { mismatchOperations } from './mismatch.operations'
import { precountOperations } from './precount.operations'
import { prepOperations } from './prep.operations'
import { printOperations } from './print.operations'
import { progressOperations } from './progress.operations'
import { taskOperations } from './task.operations'

/** All back-end operations of the annual inventory. */
export const AnnualAuditServices = {
  ...taskOperations,
  ...precountOperations,
  ...prepOperations,
  ...inventoryDayOperations,
  ...progressOperations,
  ...mismatchOperations,
  ...printOperations,
  ...catalogOperations,
  ...binOperations,
  ...furtherOperations,
}
