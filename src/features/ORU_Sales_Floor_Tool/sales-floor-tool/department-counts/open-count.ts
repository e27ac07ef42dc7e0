import { $stateLoader } from '@/core/screens/state-loader'

interface CountParams {
  upc: string | number
  isItemCounted?: boolean
  countedQty?: number
  deptNbr?: string
  isScanned?: boolean
}

/** Opens the screen that counts the item, and lets it submit an unchanged quantity, too. */
export const openCount = (params: CountParams) =>
  $stateLoader.go('edit-inventory', { ...params, alwaysSaveSalesFloorOnUpdate: true })
