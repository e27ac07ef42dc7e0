import { inject, onScopeDispose, shallowReactive } from 'vue'
import type { ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { Screen } from '@/core/screens/screen'
import { screenKey } from '@/core/screens/use-screen'
import { text, type TextKey } from '@/core/text'

/**
 * A quantity field, row or form. It has the typed number that is not accepted, such as 12.5 pieces. Rows and forms get
 * it by `v-model:refused-entry`.
 */
interface Entered {
  refusedEntry?: string
}

const fields = new WeakMap<Screen<any>, Set<Entered>>()

function fieldsOf(screen: Screen<any>): Set<Entered> {
  const ofScreen = fields.get(screen) ?? shallowReactive(new Set<Entered>())
  fields.set(screen, ofScreen)
  return ofScreen
}

/** Registers a quantity field with its screen, so that `refusedEntry` finds its number. */
export function showToScreen(field: Entered) {
  const screen = inject(screenKey, undefined)?.screen
  if (!screen) return
  const ofScreen = fieldsOf(screen).add(field)
  onScopeDispose(() => ofScreen.delete(field))
}

/** The first refused entry on a screen, or the one of a row or form. Nothing may be sent without that number. */
export function refusedEntry(of: Screen<any> | Entered): string | undefined {
  const entered = of instanceof Screen ? [...fieldsOf(of)] : [of]
  return entered.find((field) => field.refusedEntry)?.refusedEntry
}

/** If there is a refused entry, tells the associate and returns true. */
export function tellRefusedEntry(of: Screen<any> | Entered, message?: TextKey): boolean {
  const entry = refusedEntry(of)
  if (entry) tellInvalid(entry, message)
  return !!entry
}

export function tellInvalid(entry: ShownQuantity, message: TextKey = 'invalidQtyText') {
  const how = howToWrite(entry)
  $kvToastr.error([`${text(message)}: ${entry}`, how].filter(Boolean).join('\n'), how ? 6000 : 3000)
}

/** Explains why a number such as 1.500 is refused, which is correct in Chile. Empty if that needs no explanation. */
export const howToWrite = (entry: ShownQuantity) =>
  /\.\d*\.|\.\d{3}/.test(String(entry)) ? text('howToWriteNumbers') : ''
