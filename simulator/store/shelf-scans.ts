import type { Store } from '../store.ts'
import { daysFromNow, withCheckDigit, type Item } from './item.ts'

/** An item that a scan of the shelves found out or low, and above them in topstock. */
export interface ShelfFinding {
  department: string
  category: number
  modSection: number
  catgDesc: string
  UPC: string
  itemNbr: string
  session: string
  topstock: ShelfSpot
  finding: ShelfSpot & { code: string }
  /** What an associate has made of it. */
  status?: 'CLOSED' | 'REJECTED'
}

/** A place in the picture of a section, in its pixels. */
export interface ShelfSpot {
  zone: string
  aisle: number
  section: number
  x: number
  y: number
  width: number
  height: number
  timestamp: string
}

const SESSION = '5f0c8a1e9b7d4c62a3e1f4b8d0276c95'

/** Last night's: in some departments every other item stands over its shelf, and one is out in two places. */
export function newShelfFindings(items: Item[]): ShelfFinding[] {
  const timestamp = daysFromNow(0)
  const places: Record<string, number> = {}
  return items
    .filter(({ acctDeptNbr, upc }) => ['5', '16', '92'].includes(acctDeptNbr) && upc.length === 11)
    .filter((item, place) => place % 2 === 0 && item.salesFloor[0]?.modular)
    .flatMap((item, index) => {
      const { zone, aisle, section, modular } = item.salesFloor[0]!
      // Two sections of the shelf share one of topstock.
      const above = Math.ceil(Number(section) / 2)
      const place = (places[`${aisle}-${above}`] = (places[`${aisle}-${above}`] ?? 0) + 1) - 1
      const at = { zone, aisle: Number(aisle), timestamp }
      const found: ShelfFinding = {
        department: item.acctDeptNbr,
        category: Number(modular!.category),
        modSection: Number(modular!.section),
        catgDesc: 'SHELVES',
        UPC: withCheckDigit(item.upc),
        itemNbr: item.itemNbr,
        session: SESSION,
        topstock: { ...at, section: above, ...boxes[(place * 5 + 3) % boxes.length]! },
        finding: {
          ...at,
          section: Number(section),
          ...gaps[place % gaps.length]!,
          code: item.onHandQty - item.backroomQty > 2 ? 'LOW' : 'OUT',
        },
      }
      return index ? [found] : [found, { ...found, finding: { ...found.finding, ...gaps[5] } }]
    })
}

/** What the pictures show: eight boxes over the shelf, and six gaps on it. */
const boxes = Array.from({ length: 8 }, (_, place) => ({
  x: 20 + place * 146,
  y: 100,
  width: 134,
  height: 252,
}))
const gaps = [
  [1, 0],
  [4, 1],
  [2, 2],
  [0, 3],
  [1, 1],
  [5, 3],
].map(([column, row]) => ({ x: column! * 200 + 10, y: row! * 180 + 15, width: 180, height: 145 }))

/** What is still to be done. */
export const openFindings = ({ shelfFindings }: Store) => shelfFindings.filter(({ status }) => !status)
