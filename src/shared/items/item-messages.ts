import type { ShownQuantity } from '@/core/formats/quantity'
import type { ItemIndicators } from './item-alerts-card/alerts'

/** An item, with its quantity before and after the change. */
export interface ItemMessage {
  item: { upc?: string; itemNbr: string; oldQty?: ShownQuantity; newQty?: ShownQuantity }
}

interface CountMessage {
  item: ItemMessage['item'] & {
    totalBackroomOHQty: ShownQuantity
    /**
     * The count was approved at once. Otherwise a manager has to approve it, and the sales floor keeps its old
     * quantity until then.
     */
    autoApproval: boolean
    alerts?: ItemIndicators
    updatedSFQty?: ShownQuantity
    /** Passed on unchanged from the screen that asked for the count. */
    scannedGets?: string
  }
}

declare module '@/core/bus' {
  interface Topics {
    /** The associate has chosen an item of a modular to print its shelf label. */
    PRINT_LABEL_CLICKED: { item: { upc: string; itemNbr: string } }
    /** The screen of a count has closed. */
    EDIT_EXIT_NO_CHANGE: { item: { scannedGets?: string } }
    /** A count was sent to the back end. */
    ON_HAND_EDIT_SYSTEM: CountMessage
    /** The associate has corrected the shelf capacity. */
    SHELF_CAP_EDIT_SYSTEM: ItemMessage
    /** The associate's decision about an item that is missing on its shelf while the books have some. */
    SET_TO_ZERO_CLICKED: ItemMessage
    SET_TO_ZERO_SYSTEM: ItemMessage
    EDIT_INVENTORY_CLICKED: ItemMessage
    ADD_TO_GET_LIST: ItemMessage
  }
}
