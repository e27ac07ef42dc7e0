import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'

/** The item in a pick popup. The popup shows the screen's own record, so data that is loaded later appears, too. */
export interface PickableItem {
  description: string
  upc: string | number
  /** The department's number and name. Until they are loaded, only the number shows. */
  numAndDesc?: string
  acctDeptNbr?: string
  retail?: ShownQuantity
  casePackQty?: ShownQuantity
  /** The item is picked in cases and half cases. */
  isBulk?: boolean
}

export interface EnteredPick {
  quantity?: ShownQuantity
  refusedEntry?: string
}

/** The entered quantity. If it is not above 0, the associate is told and the result is undefined. */
export function quantityToPick(entered: EnteredPick, toastMs = 3000): number | undefined {
  if (tellRefusedEntry(entered)) return
  const quantity = quantityOf(entered.quantity) ?? 0
  if (quantity > 0) return quantity
  $kvToastr.error(text('errQuantityInvalid'), toastMs)
}
