import { inject, onScopeDispose } from 'vue'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screenKey } from '@/core/screens/use-screen'
import { text } from '@/core/text'

interface Field {
  shown: ShownQuantity
  isWrong: boolean
}

const fields = new WeakMap<Screen<any>, Set<Field>>()

/** Lets the screen of a quantity field know of a number that the field shows and does not take, such as 12.5 pieces. */
export function showToScreen(field: Field) {
  const screen = inject(screenKey, undefined)?.screen
  if (!screen) return
  const ofScreen = fields.get(screen) ?? new Set()
  fields.set(screen, ofScreen.add(field))
  onScopeDispose(() => ofScreen.delete(field))
}

/** Such a number on the page of this screen. What the screen hands in lacks it. */
export const refusedEntry = (screen: Screen<any>): ShownQuantity | undefined =>
  [...(fields.get(screen) ?? [])].find(({ isWrong, shown }) => isWrong && quantityOf(shown) !== undefined)
    ?.shown

/** Names it, and answers whether there is one. */
export function tellRefusedEntry(screen: Screen<any>): boolean {
  const entry = refusedEntry(screen)
  if (entry) tellInvalid(entry)
  return !!entry
}

export const tellInvalid = (entry: ShownQuantity) =>
  $kvToastr.error(`${text('invalidQtyText')}: ${entry}`, 3000)
