import { computed, reactive, ref, watch } from 'vue'
import { formatDecimal } from '@/core/formats/format-decimal'
import { quantityOf, sum, typedNumber, type ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { tellRefusedEntry } from './refused-entry'

/** A quantity, which its field shares with the bulk-add popup. */
export interface QtyInputModel {
  qty?: ShownQuantity
  /** What is known of the quantity while the field is empty. "Add More" goes on from it. */
  soFar?: number
  limit?: number
  /** Set for a weight, a price or half cases. Otherwise the quantity is in pieces, which are whole numbers. */
  fractions?: boolean
  /** "sf" sales floor, "br" backroom, "sc" shelf capacity, "vml" a weight, "priceQty" a price. */
  inputType?: string
  itemInfo?: ItemOfQuantity
  /** A typed number that is not accepted, such as 12.5 pieces. It stays in the field until it is corrected. */
  refusedEntry?: string
}

export interface ItemOfQuantity {
  description?: string
  itemNbr?: number | string
  upc?: number | string
  caseQty?: number | string
}

interface QuantityRules {
  /** A smaller entry counts as no quantity. It is not raised to this limit, because nobody counted that. */
  lowerLimit?: number
  /** A typed 0 is accepted even if it is below the lower limit. */
  canBeNone?: boolean
  /** How much the plus and minus buttons add or take off. */
  incrementAmt?: number
  /** The message for an entry above the limit. An empty text shows no message. */
  limitText?: TextKey | ''
}

/** The rules for every field with a quantity. Only a number is a quantity, so "" and "." are none. */
export function useQuantity(model: QtyInputModel, rules: QuantityRules = {}) {
  /** The typed text, such as "12.", which the field shows until the quantity changes in another way. */
  const typed = ref(model.refusedEntry)
  const quantity = computed(() => quantityOf(model.qty))
  const limit = computed(() => model.limit ?? Infinity)
  /** Refuses 1.5 pieces, and numbers with too many digits. Leaving a digit out would invent a quantity. */
  function read(entered?: string) {
    const number = typedNumber(entered) ?? NaN
    const mayBePart = model.fractions || model.inputType === 'priceQty'
    return number < 10 ** digitsOf(limit.value) && (mayBePart || Number.isInteger(number))
      ? number
      : undefined
  }
  /** The quantity that the typed text stands for. A 0 below the lower limit is none. */
  const meant = () => (read(typed.value) === 0 && isTooLittle(0) ? undefined : read(typed.value))
  // If the quantity is changed in another way, such as by "Add More", it replaces the typed text.
  watch(quantity, (now) => meant() !== now && (typed.value = undefined), { flush: 'sync' })
  const lowerLimit = computed(() => Math.min(rules.lowerLimit ?? 0, limit.value))
  // Only weighed items have parts of a piece, and 0.35 pounds are not too little.
  const isTooLittle = (entered: number) =>
    entered < lowerLimit.value && Number.isInteger(entered) && !(rules.canBeNone && entered === 0)
  // If decimals have become possible, a typed number may no longer be refused. The field may not have been there then.
  watch(
    () => model.fractions,
    () => typed.value && enter(meant()),
    { immediate: true },
  )

  const shown = computed(() => {
    if (meant() === quantity.value) return typed.value ?? ''
    if (quantity.value === undefined) return ''
    return model.inputType === 'priceQty' ? quantity.value.toFixed(2) : formatDecimal(quantity.value)
  })

  /** True if the typed text is no quantity. The text stays in the field. */
  const isWrong = computed(
    () => !!typed.value && quantity.value === undefined && read(typed.value) === undefined,
  )
  const refusedEntry = computed(() => (isWrong.value && /[^.]/.test(typed.value!) ? typed.value : undefined))
  // Also runs if the model has got another record, which has to know about the refused entry, too.
  watch([refusedEntry, () => model.refusedEntry], () => (model.refusedEntry = refusedEntry.value), {
    immediate: true,
  })

  function enter(entered: number | undefined) {
    model.qty = entered && heldBelow(limit.value, entered, rules.limitText)
  }

  return reactive({
    shown,
    isLowest: computed(() => (quantity.value ?? Infinity) <= lowerLimit.value),
    isHighest: computed(() => (quantity.value ?? -Infinity) >= limit.value),

    type(entered: string) {
      // If the associate deletes the 1 of "100" to type a 5, "00" must stay. As "0", it would become 50 and not 500.
      const isShortened = entered.length < String(shown.value).length
      typed.value = isShortened ? entered : entered.replace(/^0+(?=\d)/, '').replace(/^\.(?=\d)/, '0.')
      enter(meant())
    },

    isWrong,

    leave() {
      if (!typed.value || read(typed.value) !== undefined) typed.value = undefined
      if (isTooLittle(quantity.value ?? Infinity)) enter(undefined)
    },

    step(by: 1 | -1) {
      if (tellRefusedEntry(model)) return
      typed.value = undefined
      enter(Math.max(lowerLimit.value, sum(quantity.value ?? 0, by * (rules.incrementAmt || 1))))
    },
  })
}

/** Reduces a quantity to the limit if it is above, and tells the associate. */
export function heldBelow(limit: number, quantity: number, notice: TextKey | '' = 'maximumQtyReached') {
  if (quantity <= limit) return quantity
  if (notice) $kvToastr.error(text(notice), 3000)
  return limit
}

/**
 * How many digits a number may have. There are at least four, so that a number that is a little too high is reduced to
 * the limit.
 */
const digitsOf = (limit: number) => Math.max(4, Math.floor(Math.log10(limit)) + 1)
