import { appCache } from '@/ORU_Mobile/core/app-cache'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import type { ItemCountDetails } from '../../services/adapters/activity-adapter.service'

/** An item of the department in hand, in the cache entry "countsList": further scans are counted when they are listed. */
export interface CountsListEntry {
  upc: number
  primeItemNbr: string
  countedQty: number
  hasCountStarted: boolean
}

interface CountParams {
  upc: string | number
  isItemCounted?: boolean
  countedQty?: number
  deptNbr?: string
  isScanned?: true
}

export const countItem = (params: CountParams) =>
  $stateLoader.go('edit-inventory', { ...params, alwaysSaveSalesFloorOnUpdate: true })

export function keepCountsList(items: readonly ItemCountDetails[]) {
  const entries = items.map(({ itemInfo, salesFloor, backroom }): CountsListEntry => ({
    upc: itemInfo.upc,
    primeItemNbr: itemInfo.itemNbr,
    countedQty: salesFloor.qty,
    hasCountStarted: salesFloor.isCounted || backroom.isCounted,
  }))
  appCache().add('countsList', entries)
}
