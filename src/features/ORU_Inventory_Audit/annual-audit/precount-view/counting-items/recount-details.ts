import type { CountTaskLocation } from '../../../common/count-task'
import type { ComparedItemInfo } from '../../../common/counted-items'
import { $invAuditUtil } from '../../../common/inventory-audit-util.service'
import { countOf, newRow, setCount, type ItemRow, type ItemRows } from '../../widgets/inv-audit-list/item-row'
import type { CountDetails } from '../count-details'
import { countersOf } from '../details-texts'

/**
 * The details of a recount show all its items, even those on which both counts agree. Corrections there change the
 * recount.
 */
export function recountDetails(task: CountTaskLocation, rows: ItemRows): CountDetails {
  const items = $invAuditUtil.editDetailsSort(rows.all.map(detailsOf))
  return {
    view: 'recount',
    task,
    items,
    countedTxt: countersOf(task),
    display: task.locationDisplayStatus,

    onSaved(saved) {
      const changed = saved.filter((item) => !items.includes(item))
      for (const item of changed) {
        const count = item.second.inventoryCount ?? ''
        const row = rows.all.find((one) => one.item.gtin === item.gtin)
        if (row) setCount(row, count)
        else rows.all = [newRow({ ...item, upc: item.upc! }, count), ...rows.all]
      }
    },
  }
}

/** For an item that differs, the details show only the associate's own count, not the former one. */
function detailsOf(row: ItemRow): ComparedItemInfo {
  const item = row.item as ComparedItemInfo
  const inventoryCount = countOf(row) ?? (item.type === 'Mismatch' ? undefined : item.second.inventoryCount)
  return { ...item, second: { ...item.second, inventoryCount } }
}
