import { appCache } from '@/ORU_Mobile/core/app-cache'
import type { ModularLocation } from '@/ORU_SOAPClient/adapters/product-locations'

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

interface OfferedPlace extends Pick<ModularLocation, 'formatted'> {
  itemNbr?: string
}

const PLACES = 'modular'

/** Offers these places on the shelf for the next labels of an item, or of whichever item comes next. */
export function offerPlaces(
  itemNbr: string | undefined,
  places: readonly Pick<ModularLocation, 'formatted'>[],
) {
  const offered: OfferedPlace[] = places.map((place) => ({ ...place, itemNbr }))
  appCache().add(PLACES, offered)
}

/** Nothing when nobody has looked for places; never those of another item. */
export const offeredPlaces = (itemNbr?: string) =>
  appCache()
    .get<OfferedPlace[]>(PLACES)
    ?.filter((place) => !place.itemNbr || place.itemNbr === itemNbr)
    .map(({ formatted }) => formatted)
