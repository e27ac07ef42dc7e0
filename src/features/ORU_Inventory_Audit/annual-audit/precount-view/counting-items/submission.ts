import type { CountTaskLocation } from '../../../common/count-task'
import { $invAuditUtil } from '../../../common/inventory-audit-util.service'
import type { ItemCount } from '../../../services/precount.operations'
import { countOf, type ItemRow } from '../../widgets/inv-audit-list/item-row'

/** Turns a task and its counts into the record that the back end takes. */
export function submissionOf(task: CountTaskLocation, view: string, rows: readonly ItemRow[]) {
  const [first] = rows
  const { departmentId, location, locationName, locationType, fixtureType, indicator, seqNbr } = task
  return {
    deptNbr: Number(departmentId ?? first?.item.upcDeptNbr ?? 0),
    location: location ?? '',
    locName: locationName,
    locType: locationType,
    fixtureType,
    taskName: task.taskName || 'count',
    taskType: view,
    indicator: indicator ?? 'N',
    seqNbr,
    notes: task.comment,
    upc: first?.item.upc,
    data: countedIn(view, rows).map(itemCount),
  }
}

/** The rows that are submitted. */
export const countedIn = (view: string, rows: readonly ItemRow[]) =>
  view === 'recount' ? rows.filter(isRecounted) : rows

/** Whether a recount submits this row: its counts differed, the associate corrected it, or they added the item. */
const isRecounted = (row: ItemRow) =>
  row.item.type === 'Mismatch' ||
  countOf(row) !== undefined ||
  (row.item.autoAdded === 'N' && row.item.type !== 'Match')

const itemCount = (row: ItemRow): ItemCount => {
  const { gtin, upc, upcDeptNbr, price, autoAdded, type } = row.item
  return {
    // A recount may list several UPCs of one chain, each with a count of its own. Otherwise the whole chain is counted
    // under the item's own UPC, whichever was scanned first, so that the counts of two associates can be compared.
    upc: gtin ? $invAuditUtil.removeCheckDigit(gtin) : upc,
    upcDeptNbr: upcDeptNbr || 0,
    quantity: countOf(row) ?? 0,
    price: price || '0',
    autoAdded: type === 'Uncompared' ? 'N' : (autoAdded ?? 'N'),
  }
}
