import { appCache } from '@/core/app-cache'
import { user } from '@/core/user'
import type { PricedItem } from '../adapters/priced-item'

type Ids = readonly string[]

/**
 * The price changes that this device has created for an item, until they are active, deleted or passed to a manager.
 * They are stored beyond the life of the app, because a temporary price is activated by its item: a forgotten one
 * could become active.
 */
export const createdHere = {
  of: ({ itemNumber }: PricedItem): Ids => all()[itemNumber] ?? [],
  keep: ({ itemNumber }: PricedItem, ids: Ids) => keep({ ...all(), [itemNumber]: ids }),
  forget: ({ itemNumber }: PricedItem) => keep({ ...all(), [itemNumber]: undefined }),
}

const { getStorage, setStorage } = appCache().localStorage()

/** The ids by item number. Each store has its own. */
const all = () => getStorage<Record<string, Ids | undefined>>(key()) ?? {}
const keep = (ids: Record<string, Ids | undefined>) => setStorage(key(), JSON.stringify(ids))

function key() {
  const { country, site } = user.getUser()
  return `createdPriceChanges/${country}/${site}`
}
