import type { ComparedItemInfo } from '../../../common/counted-items'

/** An item that the associate scanned to find its row. A count is missing if it is unknown. */
export interface FoundRow {
  item: Partial<ComparedItemInfo>
  first?: number
  second?: number | string
}
