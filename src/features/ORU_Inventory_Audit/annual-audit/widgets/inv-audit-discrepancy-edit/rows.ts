import { shallowReactive } from 'vue'
import type { CountedItem } from '../../../common/counted-items'
import { $invAuditUtil } from '../../../common/inventory-audit-util.service'
import { $itemDataCache } from '../../../common/item-data-cache.service'
import type { CountDetails } from '../../precount-view/count-details'
import { editOf, firstCount, secondCount } from './shown-counts'

/** An item as its row shows it, and what the associate makes of its second count. */
export interface CountRow {
  readonly item: CountedItem
  readonly first?: number
  readonly edit: ReturnType<typeof editOf>
  readonly formerSecond: string
  /** As typed. */
  second: string
}

export function rowOf(item: CountedItem, { view, task }: CountDetails): CountRow {
  const second = String(secondCount(item, view) ?? '')
  return shallowReactive({
    item,
    first: firstCount(item, view),
    edit: editOf(item, view, task.departmentId),
    formerSecond: second,
    second,
  })
}

/** Counts are whole numbers from 0 to 9999. What is left out was not found. */
export const isWrong = ({ formerSecond, second }: CountRow) =>
  second !== formerSecond && !/^\d{0,4}$/.test(second.trim())

/** The item with its second count, if that was corrected. */
export function itemOf({ item, formerSecond, second }: CountRow): CountedItem {
  if (second === formerSecond) return item
  const count = Number(second)
  return { ...item, second: { inventoryCount: count, financialCount: count } }
}

/** The row of a scanned item, by any UPC of its chain or by its number. */
export function findRow<Row extends { item: Pick<CountedItem, 'upc' | 'itemNbr' | 'gtin'> }>(
  rows: readonly Row[],
  scanned: number,
): Row | undefined {
  const wanted = $itemDataCache.getItemData(scanned)?.upc ?? scanned
  return rows.find(({ item: { upc, itemNbr, gtin } }) =>
    [upc, Number(itemNbr), gtin, $invAuditUtil.removeCheckDigit(gtin)].includes(wanted),
  )
}
