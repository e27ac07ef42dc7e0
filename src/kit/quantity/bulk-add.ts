import { computed, reactive } from 'vue'
import { formatDecimal } from '@/core/formats/format-decimal'
import { round10 } from '@/core/formats/helpers'
import { highestQuantity, quantityOf, sum } from '@/core/formats/quantity'
import { heldBelow, useQuantity, type QtyInputModel } from './quantity'

/** The calculation of the bulk-add popup: the quantity so far plus a number of cases. */
export function bulkAdd(model: QtyInputModel) {
  const casePack = Math.trunc(quantityOf(model.itemInfo?.caseQty) ?? 1) || 1
  const current = quantityOf(model.qty) ?? model.soFar ?? 0
  const { fractions, limit = highestQuantity(fractions) } = model
  /** Only quantities with fractions take a part of a case, which may not be a whole number of pieces. */
  const cases: QtyInputModel = reactive({ qty: 0, limit, fractions })

  const added = () => round10((quantityOf(cases.qty) ?? 0) * casePack, -2)
  const total = () => sum(current, added())

  return reactive({
    casePack,
    currentTotal: formatDecimal(current),
    cases: useQuantity(cases),
    newTotal: computed(() => formatDecimal(total())),

    /** Puts the new total into the model and returns it. If nothing is new, the model stays unchanged. */
    add: () =>
      total() === (quantityOf(model.qty) ?? 0) ? undefined : (model.qty = heldBelow(limit, total())),
  })
}
