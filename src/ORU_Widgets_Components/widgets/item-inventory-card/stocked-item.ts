import type { OruItemInfo } from '@/ORU_SOAPClient/adapters/item-info'

/** A number, or the text of one, such as "2.50". */
export type ShownQuantity = number | string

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
