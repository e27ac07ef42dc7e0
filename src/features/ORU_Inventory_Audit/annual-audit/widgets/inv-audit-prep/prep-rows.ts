import { $invAuditUtil } from '../../../common/inventory-audit-util.service'
import type { AuditItemRecord } from '../../../common/item-lookup/audit-item'
import type { CorrectedCount } from '../../../services/prep.operations'
import { countOf, isChanged, type ItemRow } from '../inv-audit-list/item-row'

/** An item of a precount's label, with its description. */
export type LabelledItem = Partial<Omit<AuditItemRecord, 'type'>> & {
  upc: number
  /** The GTIN from the label, including the check digit. */
  gtin: number
  inventoryCount?: number
}

export interface PrepRow extends ItemRow<LabelledItem> {
  /** The last count that was sent without an answer. The back end may have recorded it. */
  sent?: number
}

/**
 * Whether the count must be sent. A count that was sent without an answer may be recorded, so even the original count
 * must then be sent again.
 */
export const isCorrected = (row: PrepRow) => row.sent !== undefined || isChanged(row)

/** The correction has the same UPC as the label, so that it replaces the former count. */
export function correctionOf(row: PrepRow): CorrectedCount {
  const { gtin, price, upcDeptNbr, autoAdded } = row.item
  return { gtin: $invAuditUtil.removeCheckDigit(gtin), count: countOf(row)!, price, upcDeptNbr, autoAdded }
}
