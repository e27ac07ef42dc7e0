import { appCache } from '@/core/app-cache'
import { quantityOf } from '@/core/formats/quantity'
import type { ItemCountDetails } from '../../services/adapters/activity-adapter.service'
import { soFar } from './round-so-far'

/** An item of the chosen department, in the cache entry "countsList". */
interface CountsListEntry {
  upc: number
  primeItemNbr: string
  countedQty: number
  hasCountStarted: boolean
}

export function keepCountsList(items: readonly ItemCountDetails[]) {
  const entries = items.map(({ itemInfo, salesFloor, backroom }): CountsListEntry => ({
    upc: itemInfo.upc,
    primeItemNbr: itemInfo.itemNbr,
    countedQty: salesFloor.qty,
    hasCountStarted: salesFloor.isCounted || backroom.isCounted,
  }))
  appCache().add('countsList', entries)
  for (const { itemInfo, salesFloor } of items)
    soFar(itemInfo.itemNbr).counted = salesFloor.isCounted ? quantityOf(salesFloor.qty) : undefined
}

/** Whether a scan on the count screen may switch to this item. */
export const isListed = (primeItemNbr?: string) =>
  !!appCache()
    .get<CountsListEntry[]>('countsList')
    ?.some((entry) => Number(entry.primeItemNbr) === Number(primeItemNbr))
