import type { ModularLocation } from '@/back-end/adapters/product-locations'
import { appCache } from '@/core/app-cache'

/** An item as its label names it. */
export interface LabelledItem {
  itemNbr: string
  upc: string | number
  description: string
}

/** Labels of this type come from the label of a weighed package. */
export const WEIGHED = 'i'

const shelfLabels = ['f', '1', 'N', 'O', '!', '+', '=', 'E', 'R']

/** A shelf label names the place where it goes: an item has one for each of its places. */
export const isShelfLabel = (code: string) => shelfLabels.includes(code)

/** Of most shelf labels the associate chooses the places. */
export const asksForPlaces = (code: string) => isShelfLabel(code) && !['E', 'R'].includes(code)

interface OfferedPlaces {
  itemNbr?: string
  places: string[]
}

const PLACES = 'modular'

/**
 * Offers these places on the shelf for the next labels of an item, or of whichever item comes next. A place that is
 * planned twice, as before a modular is rebuilt, is one.
 */
export function offerPlaces(
  itemNbr: string | undefined,
  found: readonly Pick<ModularLocation, 'formatted'>[],
): string[] {
  const places = [...new Set(found.map(({ formatted }) => formatted))]
  appCache().add(PLACES, { itemNbr, places } satisfies OfferedPlaces)
  return places
}

/** Nothing when nobody has looked for them, or only for those of another item. */
export function offeredPlaces(itemNbr?: string): string[] | undefined {
  const offered = appCache().get<OfferedPlaces>(PLACES)
  return !offered?.itemNbr || offered.itemNbr === itemNbr ? offered?.places : undefined
}
