import type { ProductLocations } from '@/back-end/adapters/product-locations'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { orNone } from '@/back-end/service-error'
import { user } from '@/core/user'
import { report } from '@/kit/ask-back-end'
import type { Get } from './get'

/**
 * Loads the places where the items may be. Error 400 means that an item has no place. If a request fails otherwise,
 * the known places stay.
 */
export const locateGets = (gets: readonly Get[]) => Promise.all(gets.map(locate))

async function locate(get: Get) {
  const ask = { user: user.getUser(), itemNbr: String(get.itemNumber) }
  const { GetProductLocations } = ItemLookupServicesPublic
  if (get.task === 'ITEM_BIN') {
    const asked = GetProductLocations({ ...ask, isBackroom: true })
    const bins = await orNone(listed(asked, 'backroom'), 400).catch(() => get.bins)
    if (bins?.length || !get.isInDoubt) get.bins = bins
  }
  if (get.task === 'ITEM_MULTIPLE_LOCATIONS') {
    const asked = GetProductLocations({ ...ask, isSalesFloor: true })
    get.places = await orNone(listed(asked, 'aisle'), 400).catch((failure) => {
      report(failure, 'errItemLoc')
      return get.places
    })
  }
}

const listed = async <Kind extends 'backroom' | 'aisle'>(asked: Promise<ProductLocations>, kind: Kind) =>
  (await asked)[kind]
