import { screens } from '@/ORU_Mobile/core/screens/screens'
import { text } from '@/ORU_Mobile/core/text'
import { $keypressValidation, type KeyFilter } from '@/ORU_Mobile/services/keypress-validation.service'
import { $kvToastr } from '../toastr'

/** A quantity as its input and the bulk-add popup share it. */
export interface QtyInputModel {
  qty?: number | string
  limit?: number
  /** The limit of a number with a decimal point. */
  decLimit?: number
  inputType?: string
  itemInfo?: CountedItem
  /** The limit is reached: there is nothing more to add. */
  disable?: boolean
}

export interface CountedItem {
  description?: string
  itemNbr?: number | string
  upc?: number | string
  caseQty?: number | string
}

/** Admits so many digits, and behind a point two more. */
export function quantityKeys(digits: number): KeyFilter {
  const allowed = new RegExp(`^\\d{0,${digits}}(\\.\\d{0,2})?$`)
  return (press) => {
    const next = $keypressValidation.fractionalNumberOnly(press)
    return allowed.test(next + press.after) ? next : press.before
  }
}

/** Tells whether a number is above the limit, and whether there is more to add. */
export function exceedsLimit(model: QtyInputModel, value: number, limit: number): boolean {
  if (value >= limit) model.disable = true
  if (value < limit) model.disable = false
  if (!(value > limit)) return false
  if (screens.front?.state !== 'manual-order-main') $kvToastr.success(text('maxSectionError'), 5000)
  return true
}

/** What was entered as a number: 0 for nothing. */
export const numberOf = (entered: number | string | null | undefined) => Number(entered) || 0

/** Whether typing left zeros in front or a point at the end: "007", "12." */
export const isUntidy = (entered: string) => /^0\d|\.$/.test(entered)
