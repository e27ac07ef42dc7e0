import { $invAuditUtil } from '../../../common/inventory-audit-util.service'
import type { AuditItemRecord } from '../../../common/item-lookup/audit-item'
import type { CorrectedCount } from '../../../services/prep.operations'
import { countOf, isChanged, type ItemRow } from '../inv-audit-list/item-row'

/** An item of a precount's label, with what is known of it. */
export type LabelledItem = Partial<Omit<AuditItemRecord, 'type'>> & {
  upc: number
  /** As the label has it, with its check digit. */
  gtin: number
  inventoryCount?: number
}

export interface PrepRow extends ItemRow<LabelledItem> {
  /** The count that was sent last, if no answer came: the back end may have it by now. */
  sent?: number
}

/** Once a count was sent without an answer, the former one has to be sent, too, if the associate goes back to it. */
export const isCorrected = (row: PrepRow) => row.sent !== undefined || isChanged(row)

/** Under the UPC that the label has for the item, so that one count takes the place of the other. */
export function correctionOf(row: PrepRow): CorrectedCount {
  const { gtin, price, upcDeptNbr, autoAdded } = row.item
  return { gtin: $invAuditUtil.removeCheckDigit(gtin), count: countOf(row)!, price, upcDeptNbr, autoAdded }
}
