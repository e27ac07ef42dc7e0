import { daysFromNow, type Item } from './item.ts'

/** An item of an overstock audit: its code tells how it was judged, 3 that there was no need to. */
export interface OverstockResult {
  upc: string
  code: number
  scans: number
  quantity: number
  /** When the audit ended. */
  time: string
}

/** What was audited on the last days. */
export const newOverstockResults = (items: Item[]): OverstockResult[] =>
  items.slice(0, 24).map(({ upc, casePackQty }, place) => ({
    upc,
    code: 3 + ((place * 7) % 4),
    scans: 1,
    quantity: casePackQty,
    time: daysFromNow(-(place % 3)),
  }))
