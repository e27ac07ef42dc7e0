import { appCache } from '@/core/app-cache'
import type { ItemCountDetails } from '../../services/adapters/activity-adapter.service'

/** An item of the department in hand, in the cache entry "countsList". */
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
}

/** Whether an item is to be counted with the others when it is scanned on the count screen. */
export const isListed = (primeItemNbr?: string) =>
  !!appCache()
    .get<CountsListEntry[]>('countsList')
    ?.some((entry) => Number(entry.primeItemNbr) === Number(primeItemNbr))
