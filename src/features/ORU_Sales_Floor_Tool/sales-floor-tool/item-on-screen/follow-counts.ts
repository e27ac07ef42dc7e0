import type { Ref } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { changeQuantities, type ItemOnScreen } from './item-on-screen'

/**
 * Updates the item on the screen when it is counted. Events about items reach every open screen. Each screen handles
 * those for its own item, and those without an item number. The returned function tells which these are.
 */
export function followCounts(screen: Screen, item: Ref<ItemOnScreen>) {
  const isOurs = (itemNbr?: string) => !itemNbr || itemNbr === item.value.oruItemInfo?.itemNbr

  screen.on('totalOHQtyUpdated', (salesFloor, backroom, itemNbr) => {
    if (isOurs(itemNbr)) changeQuantities(item.value, salesFloor, backroom)
  })
  screen.on('shelfCapUpdated', (shelfCap, _former, _upc, itemNbr) => {
    const { oruItemInfo } = item.value
    if (oruItemInfo && isOurs(itemNbr)) oruItemInfo.shelfCapQty = parseInt(String(shelfCap))
  })
  return isOurs
}

declare module '@/core/events' {
  interface NewsEvents {
    totalOHQtyUpdated: [salesFloor: number | string, backroom: number | string, itemNbr?: string]
    shelfCapUpdated: [
      shelfCap: number | string,
      former?: number | string,
      upc?: number | string,
      itemNbr?: string,
    ]
  }
}
