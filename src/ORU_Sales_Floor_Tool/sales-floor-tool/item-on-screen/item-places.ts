/*
 * Asks for the places of an item and keeps those of the item on screen up to date. useItemPlaces
 * waits until the main data is loaded, then sends the upc through findPlaces. Coming back from a
 * screen that may have changed the places asks once more.
 */
import { watch, type Ref } from 'vue'
import { logged, useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import type { ItemPlaces } from '@/ORU_SOAPClient/adapters/product-locations'
import { failedWith, hasStatus } from '@/ORU_SOAPClient/service-error'
import { ItemLookupServicesPublic } from '@/ORU_SOAPClient/services/itemLookup.service.public'
import type { ItemOnScreen } from './item-on-screen'

interface Wanted {
  upc: string | number
  isStoreInAnnualInventory?: boolean
}

/** Everywhere in the store where an item stands. */
export async function findPlaces(appSection: string, wanted: Wanted): Promise<ItemPlaces> {
  try {
    const { GetProductLocations } = ItemLookupServicesPublic
    // The await keeps a rejection inside this try, and allLocations comes last so that nothing in
    // wanted can override it.
    return await logged(appSection, GetProductLocations, { ...wanted, allLocations: true })
  } catch (failure) {
    // A 400, found by either check, counts as an item without places and gives four empty lists;
    // other failures go on to the caller.
    if (!failedWith(failure, 400) && !hasStatus(failure, 400)) throw failure
    return { aisle: [], modular: [], feature: [], backroom: [] }
  }
}

/** Screens that may have given the item another place. */
const changesPlaces = ['aisleLocFlexItem', 'aisleLocSetup']

/** Where the item on screen stands, once its other figures are known. */
export function useItemPlaces(screen: Screen, item: Ref<ItemOnScreen>, isLoaded: Ref<boolean>) {
  const places = useAnswer(screen, {
    ask: (upc: number) => findPlaces('Item Information', { upc }),
    isQuiet: true,
  })
  const shownUpc = () => (isLoaded.value ? item.value.oruItemInfo?.upc : undefined)
  watch(shownUpc, (upc) => upc && void places.ask(upc))
  screen.onEntered(() => {
    if (places.answer && changesPlaces.includes(screens.justLeft?.state ?? '')) places.askAgain()
  })
  return places
}
