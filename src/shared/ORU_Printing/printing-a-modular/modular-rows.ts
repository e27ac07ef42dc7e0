import type { ProductInLocation } from '@/back-end/adapters/products-in-location'
import { formatModularNbrFromObj } from '@/core/formats/helpers'

export interface ModularRow extends ProductInLocation {
  /** As in "0012-0003-0007". */
  mod: string
}

/** The items in the order in which an associate passes them along the shelves. */
export const rowsOf = (items: readonly ProductInLocation[]): ModularRow[] =>
  items
    .map((item) => {
      const { category: catgId, section: sectionId, location: sequenceNbr } = item
      return { ...item, mod: formatModularNbrFromObj({ catgId, sectionId, sequenceNbr }) }
    })
    .sort(inOrder)

const fields = ['department', 'category', 'section', 'location'] as const

/** If a field is no number, the later fields are not compared. */
function inOrder(one: ProductInLocation, other: ProductInLocation) {
  for (const field of fields) {
    const difference = parseInt(one[field]) - parseInt(other[field])
    if (difference) return difference
    if (Number.isNaN(difference)) return 0
  }
  return 0
}

/**
 * Returns a function that finds a scanned item in the list. A shelf label is a 4, zeros and the item's number.
 * Returns undefined if the scanned value is no number.
 */
export function finderOf(scanned: string) {
  if (!/^\d+$/.test(scanned)) return
  const isShelfLabel = scanned.startsWith('4')
  const wanted = Number(isShelfLabel ? scanned.slice(1) : scanned)
  return ({ item, upc }: ModularRow) => Number(isShelfLabel ? item : upc) === wanted
}
