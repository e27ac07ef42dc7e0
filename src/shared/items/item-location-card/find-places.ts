/*
 * Looks up the places of an item and turns a 400 from the back end into four empty lists, while
 * other failures go on to the caller.
 */
import type { ItemPlaces } from '@/back-end/adapters/product-locations'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { failedWith, hasStatus } from '@/back-end/service-error'
import { logged } from '@/kit/ask-back-end'

interface Wanted {
  upc: string | number
  isStoreInAnnualInventory?: boolean
}

/** All places of an item in the store. */
export async function findPlaces(appSection: string, wanted: Wanted): Promise<ItemPlaces> {
  try {
    const { GetProductLocations } = ItemLookupServicesPublic
    return await logged(appSection, GetProductLocations, { ...wanted, allLocations: true })
  } catch (failure) {
    // The 400 can be the error's code or the reply's status.
    if (!failedWith(failure, 400) && !hasStatus(failure, 400)) throw failure
    return { aisle: [], modular: [], feature: [], backroom: [] }
  }
}
