import { computed, reactive, ref } from 'vue'
import { formatDecimal } from '@/core/formats/format-decimal'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { heldBelowLimit, type QtyInputModel } from './quantity'

/** The sum that the popup does: the quantity so far, and so many cases more. */
export function bulkAdd(model: QtyInputModel) {
  const casePack = Math.trunc(quantityOf(model.itemInfo?.caseQty) ?? 1) || 1
  const current = quantityOf(model.qty) ?? 0
  const couldAdd = !model.disable
  /** The field's text. */
  const cases = ref<ShownQuantity>(0)
  const added = () => (quantityOf(cases.value) ?? 0) * casePack
  const total = () => formatDecimal(current + added())

  return reactive({
    casePack,
    currentTotal: formatDecimal(current),
    cases,
    newTotal: computed(total),

    typed(text: string) {
      cases.value = model.limit ? heldBelowLimit(model, text) : text
    },

    /** Puts the new total into the model, and answers it. Without cases there is nothing to add, nor to count. */
    add() {
      if (!added()) return
      model.limit ||= 9999.99
      return (model.qty = heldBelowLimit(model, total(), ['maximumQtyReached', 3000]))
    },

    /** What was typed may have closed the plus button of the quantity. */
    cancel() {
      model.disable = !couldAdd
    },
  })
}
