import { computed, reactive, ref, watch } from 'vue'
import { formatDecimal } from '@/core/formats/format-decimal'
import { quantityOf, sum, type ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { $keypressValidation, type KeyFilter } from '../fields/keypress-validation'
import { tellRefused } from './refused-entry'

/** A quantity as its field and the bulk-add popup share it. */
export interface QtyInputModel {
  qty?: ShownQuantity
  limit?: number
  /** A weight, a price, half cases. Without it they are pieces, which are whole. */
  fractions?: boolean
  /** "sf" sales floor, "br" backroom, "sc" shelf capacity, "vml" a weight, "priceQty" a price. */
  inputType?: string
  itemInfo?: CountedItem
  /** A number that was typed and not taken, such as 12.5 pieces. It stays in sight until it is corrected. */
  refusedEntry?: string
}

export interface CountedItem {
  description?: string
  itemNbr?: number | string
  upc?: number | string
  caseQty?: number | string
}

interface QuantityRules {
  /** What is below is no quantity: to raise it would make one up. */
  lowerLimit?: number
  /** A typed 0 is one all the same: there are none. */
  canBeNone?: boolean
  /** By how much a button changes it. */
  incrementAmt?: number
  /** What is said of more than the limit. An empty one says nothing. */
  limitText?: TextKey | ''
}

/** What holds wherever a quantity is entered. Only a number is one: "" and "." are none. */
export function useQuantity(model: QtyInputModel, rules: QuantityRules = {}) {
  /** The text of the field, such as "12.", as long as it stands for the quantity. */
  const typed = ref(model.refusedEntry)
  const quantity = computed(() => quantityOf(model.qty))
  /** Pieces are whole: to take 1.5 for 1 or for 15 would make a quantity up. */
  function read(entered?: string) {
    const number = quantityOf(entered)
    const mayBePart = model.fractions || model.inputType === 'priceQty'
    return mayBePart || Number.isInteger(number) ? number : undefined
  }
  // What somebody else has entered since, such as "Add More", takes the place of what was typed.
  watch(quantity, (now) => read(typed.value) !== now && (typed.value = undefined), { flush: 'sync' })
  const limit = computed(() => model.limit ?? Infinity)
  const lowerLimit = computed(() => Math.min(rules.lowerLimit ?? 0, limit.value))
  const isTooLittle = (entered: number) => entered < lowerLimit.value && !(rules.canBeNone && entered === 0)

  const shown = computed(() => {
    if (read(typed.value) === quantity.value) return typed.value ?? ''
    if (quantity.value === undefined) return ''
    return model.inputType === 'priceQty' ? quantity.value.toFixed(2) : formatDecimal(quantity.value)
  })

  /** Something was typed that is no quantity. It stays in sight. */
  const isWrong = computed(
    () => !!typed.value && quantity.value === undefined && read(typed.value) === undefined,
  )
  const refusedEntry = computed(() =>
    isWrong.value && quantityOf(typed.value) !== undefined ? typed.value : undefined,
  )
  // A record that takes the place of the former one is told, too.
  watch([refusedEntry, () => model.refusedEntry], () => (model.refusedEntry = refusedEntry.value), {
    immediate: true,
  })

  function enter(entered: number | undefined) {
    model.qty = entered && heldBelow(limit.value, entered, rules.limitText)
  }

  return reactive({
    shown,
    keys: computed(() => quantityKeys(digitsOf(limit.value))),
    isLowest: computed(() => (quantity.value ?? Infinity) <= lowerLimit.value),
    isHighest: computed(() => (quantity.value ?? -Infinity) >= limit.value),

    type(entered: string) {
      // "100" without its first digit stays "00", else a 5 in its place would make 50.
      const isShortened = entered.length < String(shown.value).length
      typed.value = isShortened ? entered : entered.replace(/^0+(?=\d)/, '').replace(/^\.(?=\d)/, '0.')
      // A 0 that is too little leads to no other number.
      enter(typed.value === '0' && isTooLittle(0) ? undefined : read(typed.value))
    },

    isWrong,

    leave() {
      if (!typed.value || read(typed.value) !== undefined) typed.value = undefined
      if (isTooLittle(quantity.value ?? Infinity)) enter(undefined)
    },

    step(by: 1 | -1) {
      if (tellRefused(model)) return
      typed.value = undefined
      enter(Math.max(lowerLimit.value, sum(quantity.value ?? 0, by * (rules.incrementAmt || 1))))
    },
  })
}

/** Cuts what is above the limit, and says so. */
export function heldBelow(limit: number, quantity: number, notice: TextKey | '' = 'maximumQtyReached') {
  if (quantity <= limit) return quantity
  if (notice) $kvToastr.error(text(notice), 3000)
  return limit
}

/** At least four, so that what is too much can be typed and told. */
const digitsOf = (limit: number) => Math.max(4, Math.floor(Math.log10(limit)) + 1)

/** Admits so many digits and two decimals, for pieces too: what is typed stays in sight, and 2.5 becomes neither 2 nor 25. */
export function quantityKeys(digits: number): KeyFilter {
  return (press) => {
    const next = $keypressValidation.fractionalNumberOnly(press)
    const [whole = '', fraction = '', more] = (next + press.after).split('.')
    const fits = whole.length <= digits && fraction.length <= 2 && more === undefined
    return fits ? next : press.before
  }
}
