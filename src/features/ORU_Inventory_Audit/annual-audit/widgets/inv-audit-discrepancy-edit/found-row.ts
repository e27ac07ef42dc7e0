import type { CountedItem } from '../../../common/counted-items'

/** An item that was scanned to find its row, and its counts as far as they are known. */
export interface FoundRow {
  item: Partial<CountedItem>
  first?: number
  second?: number | string
}
