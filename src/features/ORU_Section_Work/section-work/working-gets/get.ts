import type { BackroomLocation, SalesFloorLocation } from '@/back-end/adapters/product-locations'
import type { HuntEntry } from '../../services/adapters/sectionWork-adapter.service'

/** An item that was missing on its shelf, with the places where it may be. */
export interface Get extends HuntEntry {
  /** The bins that hold the item, if it is in the backroom. Undefined until they are known. */
  bins?: BackroomLocation[]
  /**
   * A pick got no answer, so the bin may be empty by now. The item stays on the list, and the next scan finds out.
   */
  isInDoubt?: boolean
  /** The other places where the item is sold. */
  places?: SalesFloorLocation[]
}

/** The same item may be missing in several sections, so its number alone is not enough. */
export const isSame = (one: HuntEntry) => (other: HuntEntry) =>
  one.auditId === other.auditId && one.itemNumber === other.itemNumber && one.taskType === other.taskType

/** The item's numbers as events need them. */
export const itemOf = ({ upcNumber, itemNumber }: Get) => ({
  upc: String(upcNumber),
  itemNbr: String(itemNumber),
})
