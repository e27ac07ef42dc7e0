import type { Ref } from 'vue'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'
import { veskPopUp } from './vesk-popup/vesk-popup'

/** The quantity that was entered. Without a sound one the associate is told, and the field is emptied or filled. */
export async function enteredQuantity(
  screen: Screen<any>,
  field: Ref<ShownQuantity | undefined>,
  whenMissing?: number,
): Promise<number | undefined> {
  if (tellRefusedEntry(screen)) return
  const quantity = quantityOf(field.value)
  if (quantity === undefined) {
    await veskPopUp.showAlert({ subTitle: text('qtyIsRequired') })
    field.value = whenMissing
    return
  }
  if (quantity > 0) return quantity
  await veskPopUp.showAlert({
    title: text('invalidQtyText'),
    subTitle: `${text('qtyEnteredIs')}${quantity}\n${text('errorPositive')}`,
  })
  field.value = undefined
}
