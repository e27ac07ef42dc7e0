import { placeOf, type CountTaskLocation } from '../../../common/count-task'
import { withItemInfo } from '../../../common/counted-items'
import { $invAuditScanItem } from '../../../common/inventory-audit-scan-item.service'
import { $invAuditUtil } from '../../../common/inventory-audit-util.service'
import { loggedInAudit } from '../../../common/logged-in-audit'
import { AnnualAuditServices } from '../../../services/annualAudit.service'
import type { TaskItem } from '../../widgets/inv-audit-list/item-row'

const { removeCheckDigit, editDetailsSort } = $invAuditUtil
const fromTask = { hasToShowUpcOnFailure: true, isAutoAdded: 'Y' } as const

/** The items that came with a task. */
export const listedItems = (task: CountTaskLocation, view: string): Promise<TaskItem[]> =>
  view === 'recount' ? recountItems(task) : precountItems(task, view)

async function precountItems(task: CountTaskLocation, view: string): Promise<TaskItem[]> {
  const listed = await loggedInAudit(AnnualAuditServices.GetPreCountItems, {
    ...placeOf(task),
    view: view.toUpperCase(),
  })
  const upcs = listed.map(({ gtin }) => removeCheckDigit(gtin))
  const items = await $invAuditScanItem.getItemInfo(upcs, fromTask)
  // A task may list an item by several UPCs of its chain. The item is counted once.
  return [...new Map(items.map((item) => [item.upc, item])).values()]
}

async function recountItems(task: CountTaskLocation): Promise<TaskItem[]> {
  const items = await recountedItems(task, 'RECOUNT')
  return items.map((item) => ({ ...item, upc: item.upc ?? removeCheckDigit(item.gtin) }))
}

/** The items of a tag's recount, in the order in which the service scanned them. */
export async function recountedItems(task: CountTaskLocation, taskType: 'RECOUNT' | 'RECOUNTRELEASE') {
  const compared = await loggedInAudit(AnnualAuditServices.GetRecountMismatch, { ...placeOf(task), taskType })
  return editDetailsSort(await withItemInfo(compared, fromTask))
}
