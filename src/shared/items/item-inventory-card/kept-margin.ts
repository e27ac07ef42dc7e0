import type { ItemMargin } from '@/back-end/adapters/product-offering'
import { appCache } from '@/core/app-cache'

const KEY = 'itemMargin'

/** Hands a margin to the next screen, marked with the item that it belongs to. */
export function keepMargin(margin: ItemMargin, itemNbr: string) {
  appCache().add(KEY, Object.assign(margin, { itemNbr }))
}

/** What an earlier screen knew of this item's margin. */
export function keptMargin(itemNbr: string) {
  const kept = appCache().get<ItemMargin & { itemNbr?: string }>(KEY)
  return !kept?.itemNbr || kept.itemNbr === itemNbr ? kept : undefined
}
