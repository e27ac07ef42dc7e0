import type { BackroomLocation, SalesFloorLocation } from '@/back-end/adapters/product-locations'
import type { HuntEntry } from '../../services/adapters/sectionWork-adapter.service'

/** An item that was missing on its shelf, and where it may be. */
export interface Get extends HuntEntry {
  /** The bins that hold it, where it is in the backroom. Nothing as long as that is not known. */
  bins?: BackroomLocation[]
  /** A pick of it got no answer, and may have emptied its bin. That stays on the list: the next scan finds out. */
  isInDoubt?: boolean
  /** Where else it is sold. */
  places?: SalesFloorLocation[]
}

/** The same item may have been missed in more than one section. */
export const isSame = (one: HuntEntry) => (other: HuntEntry) =>
  one.auditId === other.auditId && one.itemNumber === other.itemNumber && one.taskType === other.taskType

/** As the event stream is told of it. */
export const itemOf = ({ upcNumber, itemNumber }: Get) => ({
  upc: String(upcNumber),
  itemNbr: String(itemNumber),
})
