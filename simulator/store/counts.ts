import type { Store } from '../store.ts'
import { NO_COUNT, type Item } from './item.ts'
import type { Bin, Pallet, Section } from './places.ts'

/** The counts of an item for its department. Without a count, the record is empty. */
export interface ItemCount {
  salesFloorQty?: number
  backroomQty?: number
}

/** The departments with open counts. One of them has completed its work. */
const COUNTED_DEPARTMENTS = ['1', '13', '34', '66', '92']
export const newCompletedCounts = () => ['34']

/** Asks for counts of every other item of a few departments. */
export function openCounts(items: Item[]) {
  for (const department of COUNTED_DEPARTMENTS) {
    const ofDepartment = items.filter(({ acctDeptNbr }) => acctDeptNbr === department)
    ofDepartment
      .filter((_, place) => place % 2 === 0)
      .forEach((item, place) => (item.count = firstCount(item, department, place)))
  }
}

/** The completed department has all its counts, and another one has its first. */
function firstCount({ onHandQty, backroomQty }: Item, department: string, place: number): ItemCount {
  const salesFloorQty = onHandQty - backroomQty
  if (newCompletedCounts().includes(department)) return { salesFloorQty, backroomQty }
  return department === '92' && place === 1 ? { salesFloorQty } : {}
}

export const toBeCounted = ({ items }: Store, department?: string) =>
  items.filter((item) => item.count && (!department || item.acctDeptNbr === department))

/** What makes up the backroom count: the bins of a store, or the pallets above a club's aisles. */
export const heldToCount = ({ division, bins, pallets }: Store, item: Item): (Bin | Pallet)[] =>
  (division === '1' ? bins : pallets.filter(({ sectionId }) => sectionId)).filter(holds(item))

/** The backroom count is known once it was entered, or once all bins or pallets with the item are audited. */
export function backroomCount(store: Store, item: Item) {
  const held = heldToCount(store, item)
  const allBinsAudited = held.length > 0 && held.every(({ isAudited }) => isAudited)
  const counted = item.count?.backroomQty
  return {
    quantity: counted ?? item.backroomQty,
    isCounted: counted !== undefined || allBinsAudited,
    allBinsAudited,
  }
}

/** A bin is to be audited while it holds an item that is to be counted. */
export const isToAudit = ({ items }: Store, { isAudited, items: held }: Bin) =>
  !isAudited && held.some(({ upc }) => items.some((item) => item.upc === upc && item.count))

/** The places with stock that is not for sale yet: the bins of a store, or the sections of a club. */
export function reserveOf(store: Store, item: Item): (Bin | Section)[] {
  if (store.division === '1') return store.bins.filter(holds(item))
  if (!item.backroomQty) return []
  return store.sections.filter((place) =>
    item.salesFloor.some(
      (at) => at.zone === place.zone && at.aisle === place.aisle && at.section === place.section,
    ),
  )
}

const holds =
  (item: Item) =>
  ({ items }: Bin | Pallet) =>
    items.some(({ upc, quantity }) => upc === item.upc && quantity > 0)

interface CountedQuantities {
  salesFloorQty?: number | string
  backroomQty?: number | string
}

/** The quantities in the books after a count. A part that was not counted keeps its quantity. */
export function onHandAfter(
  item: Item,
  { salesFloorQty, backroomQty = item.backroomQty }: CountedQuantities,
) {
  const onSalesFloor = Number(salesFloorQty ?? item.onHandQty - item.backroomQty)
  return { onHandQty: onSalesFloor + Number(backroomQty), backroomQty: Number(backroomQty) }
}

export function enterInBooks(item: Item, counted: CountedQuantities) {
  Object.assign(item, onHandAfter(item, counted), { fractionalOnHandQty: 0 })
  dropPendingCount(item)
}

/** The count that waits for a manager's approval. */
export function pendingCount({ pendingSalesFloorCountQty, pendingBackroomCountQty }: Item) {
  const [salesFloorQty, backroomQty] = [pendingSalesFloorCountQty, pendingBackroomCountQty].map((quantity) =>
    quantity === NO_COUNT ? undefined : quantity,
  )
  if (salesFloorQty !== undefined || backroomQty !== undefined) return { salesFloorQty, backroomQty }
}

export function dropPendingCount(item: Item) {
  Object.assign(item, { pendingSalesFloorCountQty: NO_COUNT, pendingBackroomCountQty: NO_COUNT })
}
