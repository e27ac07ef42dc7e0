/*
 * Loads the items of a count task by one of two routes: a view of exactly 'recount' reads the
 * compared items, and other views read the precount list. Both routes end in items identified by a
 * UPC without its check digit.
 */
import type { CountTaskLocation } from '../../../common/count-task'
import { withItemInfo } from '../../../common/counted-items'
import { $invAuditScanItem } from '../../../common/inventory-audit-scan-item.service'
import { $invAuditUtil } from '../../../common/inventory-audit-util.service'
import { logged } from '../../../common/logged'
import { AnnualAuditServices } from '../../../services/annualAudit.service'
import type { TaskItem } from '../../widgets/inv-audit-list/item-row'

const { removeCheckDigit, editDetailsSort } = $invAuditUtil
const fromTask = { hasToShowUpcOnFailure: true, isAutoAdded: 'Y' } as const

/** The items of a task that has a list of them. */
export const listedItems = (task: CountTaskLocation, view: string): Promise<TaskItem[]> =>
  view === 'recount' ? recountItems(task) : precountItems(task, view)

async function precountItems(task: CountTaskLocation, view: string): Promise<TaskItem[]> {
  const listed = await logged(AnnualAuditServices.GetPreCountItems, {
    ...told(task),
    view: view.toUpperCase(),
  })
  const upcs = listed.map(({ gtin }) => removeCheckDigit(gtin))
  // The Map keeps the last item of a UPC at the place where that UPC first came: [A1, B, A2] gives
  // [A2, B].
  const items = await $invAuditScanItem.getItemInfo(upcs, fromTask)
  // An item may be listed by several UPCs of its chain. It is counted once.
  return [...new Map(items.map((item) => [item.upc, item])).values()]
}

async function recountItems(task: CountTaskLocation): Promise<TaskItem[]> {
  const compared = await logged(AnnualAuditServices.GetRecountMismatch, {
    ...told(task),
    taskType: 'RECOUNT',
  })
  const items = await withItemInfo(compared, fromTask)
  // Sorting comes before missing UPCs are filled in from the GTIN, so the sort sees the items as
  // they were answered.
  return editDetailsSort(items).map((item) => ({ ...item, upc: item.upc ?? removeCheckDigit(item.gtin) }))
}

/**
 * A task without a department is sent as 0 and one without a location as an empty string.
 */
const told = ({ departmentId, location, fixtureType, seqNbr }: CountTaskLocation) => ({
  deptId: departmentId ?? 0,
  deptNbr: departmentId ?? 0,
  location: location ?? '',
  fixtureType,
  seqNbr,
})
