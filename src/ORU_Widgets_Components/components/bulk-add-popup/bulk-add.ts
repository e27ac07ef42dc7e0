import { computed, reactive, ref } from 'vue'
import { formatDecimal } from '@/ORU_Mobile/core/format-decimal'
import { exceedsLimit, numberOf, type QtyInputModel } from '../quantity/quantity'

/** The sum that the popup does: the quantity so far, and so many cases more. */
export function bulkAdd(model: QtyInputModel) {
  const casePack = Math.trunc(numberOf(model.itemInfo?.caseQty)) || 1
  const current = numberOf(model.qty)
  const couldAdd = !model.disable
  /** The field's text. */
  const cases = ref<number | string>(0)
  const total = () => formatDecimal(current + numberOf(cases.value) * casePack)

  return reactive({
    casePack,
    currentTotal: formatDecimal(current),
    cases,
    newTotal: computed(total),

    typed(text: string) {
      const limit = text.includes('.') ? model.decLimit : model.limit
      const exceeds = !!model.limit && limit !== undefined && exceedsLimit(model, Number(text), limit)
      cases.value = exceeds ? limit : text
    },

    /** Puts the new total into the model, and answers it. */
    add() {
      model.limit ||= 9999.99
      const reached = numberOf(total()) >= model.limit
      const quantity = reached ? model.limit : total()
      if (reached) model.disable = true
      model.qty = quantity
      return quantity
    },

    /** What was typed may have closed the plus button of the quantity. */
    cancel() {
      model.disable = !couldAdd
    },
  })
}
