import type { CountedItem } from '../../../common/counted-items'

/** An item that the associate scanned to find its row. A count is missing if it is unknown. */
export interface FoundRow {
  item: Partial<CountedItem>
  first?: number
  second?: number | string
}
