import type { ProductInLocation } from '@/back-end/adapters/products-in-location'
import { $stateLoader } from '@/core/screens/state-loader'

/** What stands in a modular, and by what the associate knows it. */
export interface ModularToPrint {
  modItems: readonly ProductInLocation[]
  department?: string
  /** "0012-XXXX-XXXX" */
  name?: string
}

/** Prints the shelf labels that are missing in a modular. */
export const $printModLabel = {
  start: (modular: ModularToPrint) => $stateLoader.go('print-mod-label', { modular }),
}
