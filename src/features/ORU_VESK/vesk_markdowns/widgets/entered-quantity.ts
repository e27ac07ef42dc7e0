import type { Ref } from 'vue'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'
import { veskPopUp } from './vesk-popup/vesk-popup'

/**
 * Returns the entered quantity if it is valid. Otherwise tells the associate why not, and empties or resets the
 * field.
 */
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
