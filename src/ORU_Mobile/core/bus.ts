import mitt from 'mitt'
import type { PrintResultMessage } from '@/ORU_Printing/printing/printing-labels/outcome'

/** What the topics carry. */
export interface Topics extends Record<string | symbol, unknown> {
  /** The associate chose an item of a modular, to print its shelf label. */
  PRINT_LABEL_CLICKED: { item: { upc: string; itemNbr: string } }
  PRINT_SUCCESS: PrintResultMessage
  PRINT_FAILED: PrintResultMessage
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
