import type { ProductInLocation } from '@/back-end/adapters/products-in-location'
import { $stateLoader } from '@/core/screens/state-loader'

/** A modular to print shelf labels for, with the names that the screen shows. */
export interface ModularToPrint {
  modItems: readonly ProductInLocation[]
  department?: string
  /** As in "0012-XXXX-XXXX". */
  name?: string
}

/** Opens the screen that prints missing shelf labels of a modular. */
export const $printModLabel = {
  start: (modular: ModularToPrint) => $stateLoader.go('print-mod-label', { modular }),
}
