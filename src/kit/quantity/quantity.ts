import { computed } from 'vue'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { $keypressValidation, type KeyFilter } from '../fields/keypress-validation'

/** A quantity as its input and the bulk-add popup share it. */
export interface QtyInputModel {
  qty?: ShownQuantity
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

/** What the associate is told of a quantity that had to be changed, and for how long. */
type Notice = readonly [key: TextKey, milliseconds: number]

interface Rules {
  lowerLimit: () => number
  /** Told of a quantity that is raised at once. Without it, a quantity is raised when its field is left. */
  belowLimit?: Notice
  /** Of a count, what is below the lower limit is no quantity: to raise it would make one up. */
  isCount?: () => boolean
  aboveLimit?: Notice
  /** Shown with two decimals once its field was left. */
  isPrice?: boolean
  /** ".5" becomes "0.5". */
  takesZero: () => boolean
  changed: (quantity: ShownQuantity | undefined) => void
}

/**
 * What holds for whatever is entered as a quantity. Only a number is one: a field without a number holds none,
 * while it is typed in and once it was left.
 */
export function useQuantity(model: QtyInputModel, rules: Rules) {
  const { lowerLimit, belowLimit, isCount, aboveLimit, isPrice, takesZero, changed } = rules

  function enter(entered: ShownQuantity | undefined) {
    const quantity = heldWithinLimits(entered)
    model.qty = quantity
    changed(quantity)
  }

  function heldWithinLimits(entered: ShownQuantity | undefined) {
    const quantity = quantityOf(entered)
    if (quantity === undefined) {
      model.disable = false
      return entered || undefined
    }
    if (belowLimit && quantity < lowerLimit()) {
      tell(belowLimit)
      return lowerLimit()
    }
    return heldBelowLimit(model, entered!, aboveLimit)
  }

  return {
    enter,
    isLowest: computed(() => (quantityOf(model.qty) ?? Infinity) <= lowerLimit()),

    typed(text: string) {
      // "100" without its first digit stays "00", else a 5 in its place would make 50.
      const isShortened = text.length < String(model.qty).length
      const tidy = isShortened ? text : text.replace(/^0+(?=\d)/, '')
      enter(/^\.\d/.test(tidy) && takesZero() ? `0${tidy}` : tidy)
    },

    left() {
      const entered = model.qty
      const quantity = quantityOf(entered)
      if (quantity === undefined) return entered && enter(undefined)
      if (quantity < lowerLimit()) enter(isCount?.() ? undefined : lowerLimit())
      else if (isPrice) model.qty = quantity.toFixed(2)
      else if (isUntidy(String(entered))) model.qty = quantity
    },
  }
}

/** Cuts what is above the limit, and closes the plus button once there is nothing more to add. */
export function heldBelowLimit(
  model: QtyInputModel,
  entered: ShownQuantity,
  notice: Notice = ['maxSectionError', 5000],
): ShownQuantity {
  const { limit = Infinity, decLimit = limit } = model
  const most = String(entered).includes('.') ? decLimit : limit
  model.disable = Number(entered) >= most
  if (!(Number(entered) > most)) return entered
  tell(notice)
  return most
}

function tell([key, milliseconds]: Notice) {
  if (screens.front?.state !== 'manual-order-main') $kvToastr.success(text(key), milliseconds)
}

/** Admits so many digits, and behind a point two more. */
export function quantityKeys(digits: number): KeyFilter {
  const allowed = new RegExp(`^\\d{0,${digits}}(\\.\\d{0,2})?$`)
  return (press) => {
    const next = $keypressValidation.fractionalNumberOnly(press)
    return allowed.test(next + press.after) ? next : press.before
  }
}

/** Whether typing left zeros in front or a point at the end: "007", "12." */
const isUntidy = (entered: string) => /^0\d|\.$/.test(entered)
