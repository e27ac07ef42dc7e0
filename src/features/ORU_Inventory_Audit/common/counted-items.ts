import type { ComparedItem } from '../services/adapters/annualAudit-adapter.service'
import { $invAuditScanItem, type ScanItemOptions } from './inventory-audit-scan-item.service'
import { $invAuditUtil } from './inventory-audit-util.service'
import { $itemDataCache } from './item-data-cache.service'
import type { AuditItemRecord } from './item-lookup/audit-item'

/** What is known of an item. */
type ItemInfo = Partial<Omit<AuditItemRecord, 'type'>>

/** An item that was counted twice, with what is known of it. */
export type CountedItem = ComparedItem & ItemInfo

/** Adds to counted items what the catalog knows of them. Any UPC of an item's chain finds it. */
export async function withItemInfo<Counted extends { gtin: number }>(
  counted: readonly Counted[],
  options: ScanItemOptions = {},
): Promise<(Counted & ItemInfo)[]> {
  const upcs = counted.map(({ gtin }) => $invAuditUtil.removeCheckDigit(gtin))
  const found = new Map<number, AuditItemRecord>()
  // One that nobody knows must not hide what the others are.
  const items = await $invAuditScanItem.getItemInfo(upcs, { hasToShowUpcOnFailure: true, ...options })
  for (const item of items) found.set(item.upc, item)
  return counted.map((item, place) => {
    const upc = upcs[place]!
    return { ...found.get($itemDataCache.getItemData(upc)?.upc ?? upc), ...item }
  })
}
