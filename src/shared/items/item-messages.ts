import type { ShownQuantity } from '@/core/formats/quantity'
import type { ItemIndicators } from './item-alerts-card/alerts'

/** An item, and the quantities before and after a change. */
export interface ItemMessage {
  item: { upc?: string; itemNbr: string; oldQty?: ShownQuantity; newQty?: ShownQuantity }
}

interface CountMessage {
  item: ItemMessage['item'] & {
    totalBackroomOHQty: ShownQuantity
    /** Otherwise a manager has to take it, and the sales floor keeps its quantity until then. */
    autoApproval: boolean
    alerts?: ItemIndicators
    updatedSFQty?: ShownQuantity
    /** As they were handed to the screen that took the count. */
    scannedGets?: string
  }
}

declare module '@/core/bus' {
  interface Topics {
    /** The associate chose an item of a modular, to print its shelf label. */
    PRINT_LABEL_CLICKED: { item: { upc: string; itemNbr: string } }
    /** A count was handed in. */
    ON_HAND_EDIT_SYSTEM: CountMessage
    /** The shelf holds more than the books said, or less. */
    SHELF_CAP_EDIT_SYSTEM: ItemMessage
    /** What the associate decided on an item that is missing on its shelf, though the books have some. */
    SET_TO_ZERO_CLICKED: ItemMessage
    SET_TO_ZERO_SYSTEM: ItemMessage
    EDIT_INVENTORY_CLICKED: ItemMessage
    ADD_TO_GET_LIST: ItemMessage
  }
}
