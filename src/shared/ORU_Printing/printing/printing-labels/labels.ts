import type { ModularLocation } from '@/back-end/adapters/product-locations'
import { appCache } from '@/core/app-cache'

/** An item with the fields that its label shows. */
export interface LabelledItem {
  itemNbr: string
  upc: string | number
  description: string
}

/** The type of labels for weighed packages. They are made from the package's old label. */
export const WEIGHED = 'i'

const shelfLabels = ['f', '1', 'N', 'O', '!', '+', '=', 'E', 'R']

/** Tells whether a label names a place on the shelf. An item gets such a label for each of its places. */
export const isShelfLabel = (code: string) => shelfLabels.includes(code)

/** Tells whether the associate chooses among the item's places. Two types of shelf labels don't offer that. */
export const asksForPlaces = (code: string) => isShelfLabel(code) && !['E', 'R'].includes(code)

interface OfferedPlaces {
  itemNbr?: string
  places: string[]
}

const PLACES = 'modular'

/**
 * Stores the places on the shelf that the next labels can go to. Without `itemNbr` they are for any item. A place
 * that occurs twice, as shortly before a new modular, is stored once.
 */
export function offerPlaces(
  itemNbr: string | undefined,
  found: readonly Pick<ModularLocation, 'formatted'>[],
): string[] {
  const places = [...new Set(found.map(({ formatted }) => formatted))]
  appCache().add(PLACES, { itemNbr, places } satisfies OfferedPlaces)
  return places
}

/** The places stored for this item, or undefined if there are none. */
export function offeredPlaces(itemNbr?: string): string[] | undefined {
  const offered = appCache().get<OfferedPlaces>(PLACES)
  return !offered?.itemNbr || offered.itemNbr === itemNbr ? offered?.places : undefined
}
