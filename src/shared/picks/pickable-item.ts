import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'

/** What a pick popup shows of an item. It reads the screen's own record, so what is found out later shows, too. */
export interface PickableItem {
  description: string
  upc: string | number
  /** The department's number and name. Without it, the number shows. */
  numAndDesc?: string
  acctDeptNbr?: string
  retail?: ShownQuantity
  casePackQty?: ShownQuantity
  /** It is picked in cases, and half ones. */
  isBulk?: boolean
}

export interface EnteredPick {
  quantity?: ShownQuantity
}

/** How many to pick; nothing when that is none, which the associate is told. */
export function quantityToPick({ quantity }: EnteredPick, toastMs = 3000): number | undefined {
  const entered = quantityOf(quantity) ?? 0
  if (entered > 0) return entered
  $kvToastr.error(text('errQuantityInvalid'), toastMs)
}
