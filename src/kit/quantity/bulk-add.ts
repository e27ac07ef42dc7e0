import { computed, reactive } from 'vue'
import { formatDecimal } from '@/core/formats/format-decimal'
import { round10 } from '@/core/formats/helpers'
import { quantityOf, sum } from '@/core/formats/quantity'
import { heldBelow, useQuantity, type QtyInputModel } from './quantity'

/** The sum that the popup does: the quantity so far, and so many cases more. */
export function bulkAdd(model: QtyInputModel) {
  const casePack = Math.trunc(quantityOf(model.itemInfo?.caseQty) ?? 1) || 1
  const current = quantityOf(model.qty) ?? 0
  const { fractions, limit = fractions ? 9999.99 : 9999 } = model
  /** A part of a case may hold no whole number of pieces. */
  const cases: QtyInputModel = reactive({ qty: 0, limit, fractions })

  const added = () => round10((quantityOf(cases.qty) ?? 0) * casePack, -2)
  const total = () => sum(current, added())

  return reactive({
    casePack,
    currentTotal: formatDecimal(current),
    cases: useQuantity(cases),
    newTotal: computed(() => formatDecimal(total())),

    /** Puts the new total into the model, and answers it. Without cases there is nothing to add, nor to count. */
    add: () => (added() ? (model.qty = heldBelow(limit, total())) : undefined),
  })
}
