import { inject, onScopeDispose, shallowReactive } from 'vue'
import { highestQuantity, typedNumber, type ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { Screen } from '@/core/screens/screen'
import { screenKey } from '@/core/screens/use-screen'
import { text, type TextKey } from '@/core/text'

/**
 * A quantity field, row or form. It has the typed number that is not accepted, such as 12.5 pieces. Rows and forms get
 * it by `v-model:refused-entry`.
 */
interface Entered extends QuantityLimits {
  refusedEntry?: string
}

interface QuantityLimits {
  limit?: number
  /** Set if the quantity may have decimals. */
  fractions?: boolean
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
export const refusedEntry = (of: Screen<any> | Entered) => whereRefused(of)?.refusedEntry

const whereRefused = (of: Screen<any> | Entered) =>
  (of instanceof Screen ? [...fieldsOf(of)] : [of]).find((field) => field.refusedEntry)

/** If there is a refused entry, tells the associate why, and returns true. */
export function tellRefusedEntry(of: Screen<any> | Entered, message?: TextKey): boolean {
  const field = whereRefused(of)
  if (field) tellInvalid(field.refusedEntry!, field, message)
  return !!field
}

export function tellInvalid(
  entry: ShownQuantity,
  limits: QuantityLimits,
  message: TextKey = 'invalidQtyText',
) {
  const why = whyNoQuantity(entry, limits)
  $kvToastr.error([`${text(message)}: ${entry}`, why].filter(Boolean).join('\n'), why ? 6000 : 3000)
}

/** Explains why a number such as 1.500 is refused, which is correct in Chile. Empty if that needs no explanation. */
export const howToWrite = (entry: ShownQuantity) =>
  /\.\d*\.|\.\d{3}|\d\s\d/.test(String(entry)) ? text('howToWriteNumbers') : ''

/** Explains why an entry is no quantity: only weights have decimals, and there is a maximum. */
export function whyNoQuantity(entry: ShownQuantity, { fractions, limit }: QuantityLimits = {}) {
  const number = typedNumber(entry)
  if (number === undefined) return howToWrite(entry)
  const highest = limit ?? highestQuantity(fractions)
  // This comes first, because a row doesn't know whether its field takes decimals.
  if (number > highest) return text('highestNumber', { '^^^': highest })
  return fractions || Number.isInteger(number) ? '' : text('piecesAreWhole')
}
