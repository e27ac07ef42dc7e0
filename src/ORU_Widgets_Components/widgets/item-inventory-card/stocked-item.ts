import type { ShownQuantity } from '@/ORU_Mobile/core/quantity'
import type { OruItemInfo } from '@/ORU_SOAPClient/adapters/item-info'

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
