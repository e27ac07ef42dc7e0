/*
 * Opens a popup for the number of cases and broadcasts the outcome when the right button is
 * tapped. The popup's component and `add` share one `sum`, so `add` reads what was entered there.
 * A refused entry in the model ends it before the popup opens.
 */
import { broadcast } from '@/core/events'
import type { ShownQuantity } from '@/core/formats/quantity'
import { text } from '@/core/text'
import { $kvTemplatePopup } from '../dialogs/template-popup'
import { bulkAdd } from './bulk-add'
import CountsBulkAddPopup from './counts-bulk-add-popup.vue'
import type { QtyInputModel } from './quantity'
import { tellInvalid, tellRefusedEntry } from './refused-entry'

/** Asks how many cases to add to a quantity, and broadcasts the new total. */
export const $bulkAddPopup = {
  async start(model: QtyInputModel): Promise<void> {
    if (tellRefusedEntry(model)) return
    const sum = bulkAdd(model)

    function add(event: Event) {
      if (sum.cases.isWrong) {
        event.preventDefault()
        return tellInvalid(sum.cases.shown, model)
      }
      const quantity = sum.add()
      // Without a total, no quantity is sent, but the completion is still broadcast.
      if (quantity !== undefined) tell(quantity, model.inputType)
      broadcast('bulkAddComplete')
    }

    await $kvTemplatePopup.show({
      holdsScans: true,
      title: text('addMoreCountsTxt'),
      content: { component: CountsBulkAddPopup, props: { sum, item: model.itemInfo, kind: model.inputType } },
      leftText: text('cancel').toUpperCase(),
      rightText: text('addTxt'),
      rightTap: add,
    })
  },
}

/**
 * `vml` is sent without its kind, `sf` and `br` with it. Another kind sends no quantity.
 */
function tell(total: ShownQuantity, kind?: string) {
  if (kind === 'vml') broadcast('qtyChanged', total)
  else if (kind === 'sf' || kind === 'br') broadcast('qtyChanged', total, kind)
}
