import type { OruItemInfo } from '@/back-end/adapters/item-info'
import type { ShownQuantity } from '@/core/formats/quantity'

/** An item's header record with its quantities. */
export interface StockedItem extends OruItemInfo {
  OnHandQty: ShownQuantity
  backRoomQty: ShownQuantity
  /** As the store's server tells it. */
  salesFloorQty: ShownQuantity
  /** What is on hand and not in the backroom. */
  sfQty: ShownQuantity
  shelfCapQty: ShownQuantity
}
