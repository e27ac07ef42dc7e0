import { inject, onScopeDispose } from 'vue'
import type { ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screenKey } from '@/core/screens/use-screen'
import { text } from '@/core/text'

/** Here a quantity's field leaves a number that was typed and that it does not take, such as 12.5 pieces. */
interface Entered {
  refusedEntry?: string
}

const fields = new WeakMap<Screen<any>, Set<Entered>>()

/** Lets the screen on which the field stands know of such a number. */
export function showToScreen(field: Entered) {
  const screen = inject(screenKey, undefined)?.screen
  if (!screen) return
  const ofScreen = fields.get(screen) ?? new Set()
  fields.set(screen, ofScreen.add(field))
  onScopeDispose(() => ofScreen.delete(field))
}

/** Such a number on the page of this screen. What the screen hands in lacks it. */
export const refusedEntry = (screen: Screen<any>): string | undefined =>
  [...(fields.get(screen) ?? [])].find((field) => field.refusedEntry)?.refusedEntry

/** Names it, and answers whether there is one. */
export const tellRefusedEntry = (screen: Screen<any>) => tellRefused({ refusedEntry: refusedEntry(screen) })

/** The same for one row or form, which the field tells by `v-model:refused-entry`. */
export function tellRefused({ refusedEntry: entry }: Entered): boolean {
  if (entry) tellInvalid(entry)
  return !!entry
}

export const tellInvalid = (entry: ShownQuantity) =>
  $kvToastr.error(`${text('invalidQtyText')}: ${entry}`, 3000)
