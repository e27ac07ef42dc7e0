import type { CountTaskLocation } from '../../../common/count-task'
import type { CountedItem } from '../../../common/counted-items'
import { $invAuditUtil } from '../../../common/inventory-audit-util.service'
import { countOf, newRow, setCount, type ItemRow, type ItemRows } from '../../widgets/inv-audit-list/item-row'
import type { CountDetails } from '../count-details'
import { countersOf } from '../details-texts'

/** All items of a recount, also those that do not differ. What is corrected there counts here. */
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

/** Nobody is told what was counted before of an item that differs. */
function detailsOf(row: ItemRow): CountedItem {
  const item = row.item as CountedItem
  const inventoryCount = countOf(row) ?? (item.type === 'Mismatch' ? undefined : item.second.inventoryCount)
  return { ...item, second: { ...item.second, inventoryCount } }
}
