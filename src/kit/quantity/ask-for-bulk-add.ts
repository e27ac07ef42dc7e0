import { broadcast } from '@/core/events'
import { text } from '@/core/text'
import { $kvTemplatePopup } from '../dialogs/template-popup'
import { bulkAdd } from './bulk-add'
import CountsBulkAddPopup from './counts-bulk-add-popup.vue'
import type { QtyInputModel } from './quantity'

/** Adds whole cases to a quantity, and tells the screen in front of the new total. */
export const $bulkAddPopup = {
  async start(model: QtyInputModel): Promise<void> {
    const sum = bulkAdd(model)
    let added = false

    function add() {
      // A second tap while the popup closes must not add again.
      if (added) return
      added = true
      const quantity = sum.add()
      if (quantity === undefined) sum.cancel()
      else if (model.inputType === 'vml') broadcast('qtyChanged', quantity)
      else if (model.inputType === 'sf' || model.inputType === 'br')
        broadcast('qtyChanged', quantity, model.inputType)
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
    if (!added) sum.cancel()
  },
}
