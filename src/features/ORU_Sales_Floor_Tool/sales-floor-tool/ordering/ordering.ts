/*
 * Turns the order status and the supply of an item into the contents of the replenishment card,
 * and opens the order screen with the same facts. Both take the outage from outDetailsOf, so the
 * card and the order screen agree on it.
 */
import { dateText } from '@/core/formats/dates'
import { $stateLoader } from '@/core/screens/state-loader'
import type { ReplenishmentContext } from '@/shared/items/info-card/replenishment'
import type { ItemOnScreen } from '../item-on-screen/item-on-screen'
import { isOrderable, nextReview, reasonAgainst } from './orderable'
import { ordersOf, outDetailsOf } from './supply'

/** What the replenishment card shows in addition to the offering. */
export const replenishmentOf = (item: ItemOnScreen) => ({
  earlierOrders: ordersOf(item)?.earlierOrders,
  replenishmentContext: contextOf(item),
  replenishmentOutDetails: outDetailsOf(item),
})

function contextOf(item: ItemOnScreen): ReplenishmentContext | undefined {
  const { orderable } = item
  // Without a status it is not known whether the item can be ordered, so the card gets no context
  // rather than a refusal.
  if (!orderable) return
  if (!isOrderable(orderable)) {
    return {
      isOrderable: false,
      reasonForNonOrderable: reasonAgainst(orderable),
      nextReviewDate: nextReview(orderable),
    }
  }
  const orders = ordersOf(item)
  return {
    isOrderable: true,
    nextDeliveryDate: orders && dateText(orders.newOrder?.deliveryDate, 'ddd, MMM DD, YYYY'),
  }
}

/** Opens the screen on which the item is ordered. */
export function orderItem(item: ItemOnScreen) {
  // Call this only once the item information and the order status are loaded; both are read
  // without a check. The item itself goes along, so the order screen can use the supply already
  // loaded.
  const { itemNbr, description, casePackQty, acctDeptNbr } = item.oruItemInfo!
  const { isOut } = outDetailsOf(item)
  void $stateLoader.go('manual-order-main', {
    itemNbr,
    desc: description,
    casePackQty,
    deptNbr: acctDeptNbr,
    maxOrderableQty: item.orderable!.maxOrderableQty,
    isOrderable: isOrderable(item.orderable!),
    outType: isOut ? 'dcOut' : undefined,
    isOut,
    item,
  })
}
