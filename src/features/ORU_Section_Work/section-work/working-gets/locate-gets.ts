import type { ProductLocations } from '@/back-end/adapters/product-locations'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { orNone, wasCancelled } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { user } from '@/core/user'
import type { Get } from './get'

/** Finds out where they may be. The code 400 says that an item has no place. Without an answer, what was known holds. */
export const locateGets = (gets: readonly Get[]) => Promise.all(gets.map(locate))

async function locate(get: Get) {
  const ask = { user: user.getUser(), itemNbr: String(get.itemNumber) }
  const { GetProductLocations } = ItemLookupServicesPublic
  if (get.task === 'ITEM_BIN') {
    const asked = GetProductLocations({ ...ask, isBackroom: true })
    get.bins = await orNone(listed(asked, 'backroom'), 400).catch(() => get.bins)
  }
  if (get.task === 'ITEM_MULTIPLE_LOCATIONS') {
    const asked = GetProductLocations({ ...ask, isSalesFloor: true })
    get.places = await orNone(listed(asked, 'aisle'), 400).catch((failure) => {
      if (!wasCancelled(failure)) $kvToastr.error(text('errItemLoc'), 3000)
      return get.places
    })
  }
}

const listed = async <Kind extends 'backroom' | 'aisle'>(asked: Promise<ProductLocations>, kind: Kind) =>
  (await asked)[kind]
