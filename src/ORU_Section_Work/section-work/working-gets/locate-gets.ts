/*
 * Looks up the locations of the items to get and writes them onto the given objects. Each item's
 * task decides what is asked: ITEM_BIN fills `bins` from the backroom, ITEM_MULTIPLE_LOCATIONS
 * fills `places` from the sales floor, and other tasks cause no request. The lookups run side by
 * side, and the promise settles with no useful value of its own.
 */
import { unlessCancelled } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import type { ProductLocations } from '@/ORU_SOAPClient/adapters/product-locations'
import { orNone } from '@/ORU_SOAPClient/service-error'
import { ItemLookupServicesPublic } from '@/ORU_SOAPClient/services/itemLookup.service.public'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import type { Get } from './get'

/** Finds out where they may be. The code 400 says that an item has no place. */
export const locateGets = (gets: readonly Get[]) => Promise.all(gets.map(locate))

async function locate(get: Get) {
  const ask = { user: user.getUser(), itemNbr: String(get.itemNumber) }
  const { GetProductLocations } = ItemLookupServicesPublic
  if (get.task === 'ITEM_BIN') {
    const asked = GetProductLocations({ ...ask, isBackroom: true })
    // Any failure other than 400 is swallowed and leaves `bins` undefined, so one failed lookup
    // does not reject the whole Promise.all.
    get.bins = await orNone(listed(asked, 'backroom'), 400).catch(() => undefined)
  }
  if (get.task === 'ITEM_MULTIPLE_LOCATIONS') {
    const asked = GetProductLocations({ ...ask, isSalesFloor: true })
    // Unlike a failed bin lookup, this one goes to a handler that can show an error.
    get.places = await orNone(listed(asked, 'aisle'), 400).catch(tellUnlocated)
  }
}

/**
 * Awaits inside, so a rejected request still reaches orNone and the catch behind it.
 */
const listed = async <Kind extends 'backroom' | 'aisle'>(asked: Promise<ProductLocations>, kind: Kind) =>
  (await asked)[kind]

const tellUnlocated = unlessCancelled(() => $kvToastr.error(text('errItemLoc'), 3000))
