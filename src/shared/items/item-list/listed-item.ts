import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'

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
    casePackQty?: string
  }
}

/** The list with an item that was scanned, at its top. One that was listed already counts on. */
export function withScanned<Row extends ListedItem>(rows: readonly Row[], scanned: Row): Row[] {
  const isSame = ({ item }: Row) => item.upc === scanned.item.upc
  const listed = rows.find(isSame)
  if (listed) scanned.item.displayQuantity = countOf(listed) + countOf(scanned)
  return [scanned, ...rows.filter((row) => !isSame(row))]
}

/** An emptied quantity is none. */
const countOf = ({ item }: ListedItem) => quantityOf(item.displayQuantity) ?? 0
