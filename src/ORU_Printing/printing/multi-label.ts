import { reactive } from 'vue'
import { text } from '@/ORU_Mobile/core/text'
import type { LabelFormatEntry } from '@/ORU_SOAPClient/adapters/printer-adapter.service.public'
import { $kvTemplatePopup } from '@/ORU_Widgets_Components/components/template-popup/kv-template-popup'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import type { LabelledItem } from './labels'
import MultiLabel from './multi-label.vue'
import { printItemLabel } from './print-item'

export interface MultiLabelPopupOptions {
  /** The quantity to start with. */
  defaultLabelQuantity?: number
  minLimitLabelQuantity?: number
  maxLimitLabelQuantity?: number
  /** Prints the quantity to start with, without asking. */
  autoSubmit?: boolean
}

/** Asks how many labels of an item are wanted and prints them. Resolves once the associate has printed or given up. */
export async function multiLabelPrinting(
  label: LabelFormatEntry,
  itemInfo: LabelledItem,
  options: MultiLabelPopupOptions = {},
): Promise<void> {
  const least = options.minLimitLabelQuantity ?? 1
  const most = options.maxLimitLabelQuantity ?? 99
  const entered = reactive({ quantity: options.defaultLabelQuantity ?? (1 as number | string) })

  /** Tells whether it was a quantity to print. */
  const submit = () => {
    const quantity = parseInt(String(entered.quantity), 10)
    if (quantity >= least) printItemLabel(itemInfo.itemNbr, label, { quantity })
    else $kvToastr.success(text('invalidQtyText'), 3000)
    return quantity >= least
  }

  if (options.autoSubmit) return void submit()
  await $kvTemplatePopup.show({
    title: `${text('print')}: ${label.description}`,
    content: { component: MultiLabel, props: { item: itemInfo, entered, least, most } },
    leftText: text('cancel').toUpperCase(),
    rightText: text('print').toUpperCase(),
    rightTap: (event) => submit() || event.preventDefault(),
  })
}
