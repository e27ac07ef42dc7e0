import { inject, onScopeDispose } from 'vue'
import type { ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screenKey } from '@/core/screens/use-screen'
import { text } from '@/core/text'

/** Holds a typed number that a quantity field does not accept, such as 12.5 pieces. */
interface Entered {
  refusedEntry?: string
}

const fields = new WeakMap<Screen<any>, Set<Entered>>()

/** Registers a quantity field with its screen, so that `refusedEntry` finds its number. */
export function showToScreen(field: Entered) {
  const screen = inject(screenKey, undefined)?.screen
  if (!screen) return
  const ofScreen = fields.get(screen) ?? new Set()
  fields.set(screen, ofScreen.add(field))
  onScopeDispose(() => ofScreen.delete(field))
}

/** A typed number on this screen that a field does not accept. The screen must not send its data without it. */
export const refusedEntry = (screen: Screen<any>): string | undefined =>
  [...(fields.get(screen) ?? [])].find((field) => field.refusedEntry)?.refusedEntry

/** If there is a refused entry on this screen, tells the associate and returns true. */
export const tellRefusedEntry = (screen: Screen<any>) => tellRefused({ refusedEntry: refusedEntry(screen) })

/** Does the same as `tellRefusedEntry` for one row or form, which gets the entry by `v-model:refused-entry`. */
export function tellRefused({ refusedEntry: entry }: Entered): boolean {
  if (entry) tellInvalid(entry)
  return !!entry
}

export const tellInvalid = (entry: ShownQuantity) =>
  $kvToastr.error(`${text('invalidQtyText')}: ${entry}`, 3000)
