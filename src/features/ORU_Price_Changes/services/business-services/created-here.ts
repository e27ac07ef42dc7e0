import { keptOnDevice } from '@/core/app-cache'
import { user } from '@/core/user'
import type { PricedItem } from '../adapters/priced-item'

type Ids = readonly string[]

/**
 * The price changes that this device has created for an item, until they are active, deleted or passed to a manager.
 * They are kept beyond the life of the app, because a temporary price is activated by its item: a forgotten one could
 * become active.
 */
export const createdHere = {
  of: ({ itemNumber }: PricedItem): Ids => atStore().entry[itemNumber] ?? [],
  keep: (item: PricedItem, ids: Ids) => replace(item, ids),
  forget: (item: PricedItem) => replace(item),
}

function replace({ itemNumber }: PricedItem, ids?: Ids) {
  const { entry, keep } = atStore()
  entry[itemNumber] = ids
  keep()
}

/** The ids by item number. Each store has its own. */
function atStore() {
  const { country, site } = user.getUser()
  return keptOnDevice<Record<string, Ids | undefined>>(`createdPriceChanges/${country}/${site}`, {})
}
