import { quantityOf, sum, type ShownQuantity } from '@/core/formats/quantity'
import { hasRefusedQuantity } from '../refused-quantity'

/** A row of the item list. The quantity that the associate enters goes straight into this record. */
export interface ListedItem {
  item: {
    description: string
    /** Without a currency, as in "3.48". */
    retail: string
    upc: number
    itemNbr: string
    /** The department's number and name. */
    numAndDesc: string
    displayQuantity?: ShownQuantity
    /** The entry that was refused, if there is one. */
    refusedEntry?: string
    casePackQty?: string
  }
}

/**
 * Adds a scanned item at the top of the list. If the list has it already, the quantities are added up. If that row
 * still has a refused entry, the associate is told, and the row keeps its quantity.
 */
export async function withScanned<Row extends ListedItem>(
  rows: readonly Row[],
  scanned: Row,
): Promise<Row[]> {
  const isSame = ({ item }: Row) => item.upc === scanned.item.upc
  const listed = rows.find(isSame)
  const others = rows.filter((row) => !isSame(row))
  if (listed && (await hasRefusedQuantity([listed]))) return [listed, ...others]
  if (listed) scanned.item.displayQuantity = sum(countOf(listed), countOf(scanned))
  return [scanned, ...others]
}

/** An emptied quantity counts as 0. */
const countOf = ({ item }: ListedItem) => quantityOf(item.displayQuantity) ?? 0
