import { appCache } from '@/core/app-cache'
import { user } from '@/core/user'
import type { PricedItem } from '../adapters/priced-item'

type Ids = readonly string[]

/**
 * The price changes that this device has created for an item, until they are active, deleted or in a manager's hands.
 * They outlive their screen and the app: a temporary price is activated by its item, so customers would pay a former one.
 */
export const createdHere = {
  of: ({ itemNumber }: PricedItem): Ids => all()[itemNumber] ?? [],
  keep: ({ itemNumber }: PricedItem, ids: Ids) => keep({ ...all(), [itemNumber]: ids }),
  forget: ({ itemNumber }: PricedItem) => keep({ ...all(), [itemNumber]: undefined }),
}

const { getStorage, setStorage } = appCache().localStorage()

/** By item number. Another store knows none of them. */
const all = () => getStorage<Record<string, Ids | undefined>>(key()) ?? {}
const keep = (ids: Record<string, Ids | undefined>) => setStorage(key(), JSON.stringify(ids))

function key() {
  const { country, site } = user.getUser()
  return `createdPriceChanges/${country}/${site}`
}
