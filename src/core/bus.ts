import mitt from 'mitt'
import type { PrintResultMessage } from '@/shared/ORU_Printing/printing/printing-labels/outcome'
import type { ItemIndicators } from '@/shared/items/item-alerts-card/alerts'
import type { ShownQuantity } from './formats/quantity'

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

/** What the topics carry. */
export interface Topics extends Record<string | symbol, unknown> {
  /** The associate chose an item of a modular, to print its shelf label. */
  PRINT_LABEL_CLICKED: { item: { upc: string; itemNbr: string } }
  PRINT_SUCCESS: PrintResultMessage
  PRINT_FAILED: PrintResultMessage
  /** A count was handed in. */
  ON_HAND_EDIT_SYSTEM: CountMessage
  /** The shelf holds more than the books said, or less. */
  SHELF_CAP_EDIT_SYSTEM: ItemMessage
  /** What the associate decided on an item that is missing on its shelf, though the books have some. */
  SET_TO_ZERO_CLICKED: ItemMessage
  SET_TO_ZERO_SYSTEM: ItemMessage
  EDIT_INVENTORY_CLICKED: ItemMessage
  ADD_TO_GET_LIST: ItemMessage
  /** The numbers of the departments that the associate chose; none stands for all. */
  SET_FILTER: { filteredDepts: string[] }
}

/**
 * The publish/subscribe bus: hand-offs between components of one task.
 * Every subscription ends when the associate navigates from the side menu,
 * so services that live for the whole run listen to events instead.
 */
export const bus = mitt<Topics>()

export const removeAllSubscriptions = () => bus.all.clear()
