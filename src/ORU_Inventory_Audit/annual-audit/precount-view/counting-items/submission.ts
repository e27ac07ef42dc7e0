/*
 * Turns a task and its item rows into the request body for submitting counts. A recount sends only
 * the rows that isRecounted picks; other views send them all.
 */
import type { CountTaskLocation } from '../../../common/count-task'
import type { ItemCount } from '../../../services/precount.operations'
import { countOf, type ItemRow } from '../../widgets/inv-audit-list/item-row'

/** A task's counts as the back end takes them. */
export function submissionOf(task: CountTaskLocation, view: string, rows: readonly ItemRow[]) {
  // Undefined for an empty list, hence the optional chaining below. It is taken before the recount
  // filter, so its department and UPC may come from a row that data leaves out.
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
    data: (view === 'recount' ? rows.filter(isRecounted) : rows).map(itemCount),
  }
}

/** What differed, what was corrected, and what the associate added. */
const isRecounted = (row: ItemRow) =>
  row.item.type === 'Mismatch' || !!countOf(row) || (row.item.autoAdded === 'N' && row.item.type !== 'Match')

/**
 * An item without a count is sent with quantity 0, and the scanned UPC wins over the listed one.
 */
const itemCount = (row: ItemRow): ItemCount => {
  const { upc, scannedUpc, upcDeptNbr, price, autoAdded, type } = row.item
  return {
    upc: scannedUpc ?? upc,
    upcDeptNbr: upcDeptNbr || 0,
    quantity: countOf(row) ?? 0,
    price: price || '0',
    autoAdded: type === 'Uncompared' ? 'N' : (autoAdded ?? 'N'),
  }
}
