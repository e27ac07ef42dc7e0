/*
 * Asks in a popup how many eaches of an item to add, and hands the number to the caller. The form
 * is shared: the popup's content edits it, and the right button reads it.
 */
import { reactive } from 'vue'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'
import type { AuditItemRecord } from '../../../common/item-lookup/audit-item'
import AddRecount from './add-recount.vue'

export const $addRecount = {
  /** Asks for the quantity of an item. Resolves to undefined if the associate cancels. */
  async start(item: AuditItemRecord, title: TextKey): Promise<number | undefined> {
    const form = reactive<{ quantity?: ShownQuantity; refusedEntry?: string }>({ quantity: 1 })
    const answer = await $kvTemplatePopup.show({
      holdsScans: true,
      title: text(title),
      content: { component: AddRecount, props: { item, form } },
      rightText: text('addText'),
      rightTap(event) {
        const count = quantityOf(form.quantity)
        // A quantity of 0 is refused like an unreadable one, so callers can take a falsy result as
        // a cancel.
        if (count) return count
        event.preventDefault()
        // The general message appears only if tellRefusedEntry had nothing to tell, so the
        // associate doesn't get two.
        if (!tellRefusedEntry(form)) $kvToastr.error(text('errQuantityInvalid'), 3000)
      },
    })
    return answer as number | undefined
  },
}
