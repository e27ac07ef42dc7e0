/*
 * Looks up an item's places across all locations. A 400 from the service is read as an item
 * without places and gives four empty lists; other failures go on to the caller.
 */
import { logged } from '@/ORU_Mobile/core/ask-back-end'
import type { ItemPlaces } from '@/ORU_SOAPClient/adapters/product-locations'
import { failedWith, hasStatus } from '@/ORU_SOAPClient/service-error'
import { ItemLookupServicesPublic } from '@/ORU_SOAPClient/services/itemLookup.service.public'

interface Wanted {
  upc: string | number
  isStoreInAnnualInventory?: boolean
}

/** Everywhere in the store where an item stands. */
export async function findPlaces(appSection: string, wanted: Wanted): Promise<ItemPlaces> {
  try {
    const { GetProductLocations } = ItemLookupServicesPublic
    // Awaited here, since a promise returned as it is would reject past the `catch`.
    return await logged(appSection, GetProductLocations, { ...wanted, allLocations: true })
  } catch (failure) {
    if (!failedWith(failure, 400) && !hasStatus(failure, 400)) throw failure
    return { aisle: [], modular: [], feature: [], backroom: [] }
  }
}
