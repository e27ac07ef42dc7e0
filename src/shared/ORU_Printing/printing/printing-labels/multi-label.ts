import { reactive } from 'vue'
import type { LabelFormatEntry } from '@/back-end/adapters/printer'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { $kvModal } from '@/kit/dialogs/modal'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'
import type { LabelledItem } from './labels'
import MultiLabel from './multi-label.vue'
import { printItemLabel } from './print-item-label'

interface MultiLabelPopupOptions {
  /** The default is the linked printer. */
  printer?: string
  /** The quantity that the form begins with. The default is 1. */
  defaultLabelQuantity?: number
  minLimitLabelQuantity?: number
  maxLimitLabelQuantity?: number
  /** Prints `defaultLabelQuantity` labels at once, without asking. */
  autoSubmit?: boolean
}

/**
 * Asks how many labels of an item are wanted, and prints them. Resolves to true if the associate has tapped a button,
 * even "Cancel", and to false if they went back.
 */
export async function multiLabelPrinting(
  label: LabelFormatEntry,
  itemInfo: LabelledItem,
  options: MultiLabelPopupOptions = {},
): Promise<boolean> {
  const least = options.minLimitLabelQuantity ?? 1
  const most = options.maxLimitLabelQuantity ?? 99
  const entered = reactive<{ quantity?: ShownQuantity; refusedEntry?: string }>({
    quantity: options.defaultLabelQuantity ?? 1,
  })

  /** Prints the entered quantity, or tells the associate that it is invalid. */
  const submit = () => {
    const quantity = quantityOf(entered.quantity) ?? 0
    if (quantity >= least)
      return printItemLabel(itemInfo.itemNbr, label, { quantity, printer: options.printer })
    if (!tellRefusedEntry(entered)) $kvToastr.error(text('invalidQtyText'), 3000)
  }

  if (options.autoSubmit) {
    void submit()
    return true
  }
  let isAnswered = false
  await $kvModal.start({
    title: `${text('print')}: ${label.description}`,
    content: { component: MultiLabel, props: { item: itemInfo, entered, least, most } },
    hasTwoButtons: true,
    leftBtnAction: () => (isAnswered = true),
    rightBtnText: text('print').toUpperCase(),
    rightBtnAction() {
      const print = submit()
      if (!print) throw new Error('no quantity to print')
      isAnswered = true
      void $oruLoading.during(print, { canCancel: false })
    },
  }).closed
  return isAnswered
}
