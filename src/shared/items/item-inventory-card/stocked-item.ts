import type { OruItemInfo } from '@/back-end/adapters/item-info'
import type { ShownQuantity } from '@/core/formats/quantity'

/** An item with its quantities. */
export interface StockedItem extends OruItemInfo {
  OnHandQty: ShownQuantity
  backRoomQty: ShownQuantity
  /** The quantity that the store's server sends. */
  salesFloorQty: ShownQuantity
  /** The quantity on hand minus that in the backroom. */
  sfQty: ShownQuantity
  shelfCapQty: ShownQuantity
}
