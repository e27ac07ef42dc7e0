import type { ComparedItemInfo } from '../../../common/counted-items'
import { $invAuditUtil } from '../../../common/inventory-audit-util.service'
import { $itemDataCache } from '../../../common/item-data-cache.service'
import type { CountDetails } from '../../precount-view/count-details'
import { countOf, isChanged, newRow, type ItemRow } from '../inv-audit-list/item-row'
import { editOf, firstCount, secondCount } from './shown-counts'

/** An item of the list. The associate can correct its second count. */
export interface CountRow extends ItemRow<ComparedItemInfo> {
  readonly first?: number
  readonly edit: ReturnType<typeof editOf>
}

export const rowOf = (item: ComparedItemInfo, { view, task }: CountDetails): CountRow =>
  Object.assign(newRow(item, secondCount(item, view)), {
    first: firstCount(item, view),
    edit: editOf(item, view, task.departmentId),
  })

/** The item with its corrected second count, or unchanged if there is no correction. */
export function itemOf(row: CountRow): ComparedItemInfo {
  if (!isChanged(row)) return row.item
  const count = countOf(row)
  return { ...row.item, second: { inventoryCount: count, financialCount: count } }
}

/** Finds the row of a scanned item by any UPC of its chain, or by its item number. */
export function findRow<Row extends { item: Pick<ComparedItemInfo, 'upc' | 'itemNbr' | 'gtin'> }>(
  rows: readonly Row[],
  scanned: number,
): Row | undefined {
  const wanted = $itemDataCache.getItemData(scanned)?.upc ?? scanned
  return rows.find(({ item: { upc, itemNbr, gtin } }) =>
    [upc, Number(itemNbr), gtin, $invAuditUtil.removeCheckDigit(gtin)].includes(wanted),
  )
}
