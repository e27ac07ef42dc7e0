import type { ComparedItem } from '../services/adapters/annualAudit-adapter.service'
import { $invAuditScanItem, type ScanItemOptions } from './inventory-audit-scan-item.service'
import { $invAuditUtil } from './inventory-audit-util.service'
import { $itemDataCache } from './item-data-cache.service'
import type { AuditItemRecord } from './item-lookup/audit-item'

/** The details that a lookup adds to an item. */
type ItemInfo = Partial<Omit<AuditItemRecord, 'type'>>

/** An item that was counted twice, with its details. */
export type ComparedItemInfo = ComparedItem & ItemInfo

/** Adds descriptions, prices and other details to counted items. The UPC may be any one of the item's chain. */
export async function withItemInfo<Counted extends { gtin: number }>(
  counted: readonly Counted[],
  options: ScanItemOptions = {},
): Promise<(Counted & ItemInfo)[]> {
  const upcs = counted.map(({ gtin }) => $invAuditUtil.removeCheckDigit(gtin))
  const found = new Map<number, AuditItemRecord>()
  // With this option, an unknown item doesn't keep the others from being described.
  const items = await $invAuditScanItem.getItemInfo(upcs, { hasToShowUpcOnFailure: true, ...options })
  for (const item of items) found.set(item.upc, item)
  return counted.map((item, place) => {
    const upc = upcs[place]!
    return { ...found.get($itemDataCache.getItemData(upc)?.upc ?? upc), ...item }
  })
}
