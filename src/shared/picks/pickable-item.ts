import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'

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
}

/** The entered quantity. If it is not above 0, the associate is told and the result is undefined. */
export function quantityToPick({ quantity }: EnteredPick, toastMs = 3000): number | undefined {
  const entered = quantityOf(quantity) ?? 0
  if (entered > 0) return entered
  $kvToastr.error(text('errQuantityInvalid'), toastMs)
}
