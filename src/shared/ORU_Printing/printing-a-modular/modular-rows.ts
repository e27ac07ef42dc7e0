import type { ProductInLocation } from '@/back-end/adapters/products-in-location'
import { formatModularNbrFromObj } from '@/core/formats/helpers'

export interface ModularRow extends ProductInLocation {
  /** "0012-0003-0007" */
  mod: string
}

/** The items in the order in which an associate passes them. */
export const rowsOf = (items: readonly ProductInLocation[]): ModularRow[] =>
  items
    .map((item) => {
      const { category: catgId, section: sectionId, location: sequenceNbr } = item
      return { ...item, mod: formatModularNbrFromObj({ catgId, sectionId, sequenceNbr }) }
    })
    .sort(inOrder)

const fields = ['department', 'category', 'section', 'location'] as const

/** Where something is no number, the rest says nothing. */
function inOrder(one: ProductInLocation, other: ProductInLocation) {
  for (const field of fields) {
    const difference = parseInt(one[field]) - parseInt(other[field])
    if (difference) return difference
    if (Number.isNaN(difference)) return 0
  }
  return 0
}

/** Shelf labels begin with a 4, and hold the item's number behind zeros. Nothing is answered for what is no number. */
export function finderOf(scanned: string) {
  if (!/^\d+$/.test(scanned)) return
  const isShelfLabel = scanned.startsWith('4')
  const wanted = Number(isShelfLabel ? scanned.slice(1) : scanned)
  return ({ item, upc }: ModularRow) => Number(isShelfLabel ? item : upc) === wanted
}
