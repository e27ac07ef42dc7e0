import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { tellRefused } from '@/kit/quantity/refused-entry'

/** A row of the item list. What the associate enters stands in it at once. */
export interface ListedItem {
  item: {
    description: string
    /** "3.48" */
    retail: string
    upc: number
    itemNbr: string
    /** The department's. */
    numAndDesc: string
    displayQuantity?: ShownQuantity
    /** What was typed in its place and not taken. */
    refusedEntry?: string
    casePackQty?: string
  }
}

/**
 * The list with an item that was scanned, at its top. One that was listed already counts on, but not from an entry that
 * was refused: that is named, and stays.
 */
export function withScanned<Row extends ListedItem>(rows: readonly Row[], scanned: Row): Row[] {
  const isSame = ({ item }: Row) => item.upc === scanned.item.upc
  const listed = rows.find(isSame)
  const others = rows.filter((row) => !isSame(row))
  if (listed && tellRefused(listed.item)) return [listed, ...others]
  if (listed) scanned.item.displayQuantity = countOf(listed) + countOf(scanned)
  return [scanned, ...others]
}

/** An emptied quantity is none. */
const countOf = ({ item }: ListedItem) => quantityOf(item.displayQuantity) ?? 0
