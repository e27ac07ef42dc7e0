import type { ItemMargin } from '@/back-end/adapters/product-offering'
import { appCache } from '@/core/app-cache'

const KEY = 'itemMargin'

/** Passes the margin of an item on to the next screen. */
export function keepMargin(margin: ItemMargin, itemNbr: string) {
  appCache().add(KEY, Object.assign(margin, { itemNbr }))
}

/** The margin that an earlier screen has loaded, if it belongs to this item. */
export function keptMargin(itemNbr: string) {
  const kept = appCache().get<ItemMargin & { itemNbr?: string }>(KEY)
  return !kept?.itemNbr || kept.itemNbr === itemNbr ? kept : undefined
}
