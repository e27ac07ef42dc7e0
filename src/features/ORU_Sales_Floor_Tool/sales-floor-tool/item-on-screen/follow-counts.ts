import type { Ref } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { changeQuantities, type ItemOnScreen } from './item-on-screen'

/**
 * Takes over what is counted of the item on screen. News about an item reaches every living screen: each takes its
 * own item's, and what comes without a number. Answers which that is.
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
