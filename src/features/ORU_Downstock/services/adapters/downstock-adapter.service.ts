import { list } from '@/back-end/adapters/base'
import { filled } from '@/back-end/operation'
import { formatName, padLeft } from '@/core/formats/helpers'

/** An area in the picture of a section, in the picture's pixels. */
export interface ShelfSpot {
  section: number
  x: number
  y: number
  width: number
  height: number
  /** When the picture was taken. */
  timestamp: string
}

/** An item that is out or low on the shelf but available in topstock. */
interface FindingEntry {
  category: number
  modSection: number
  UPC: string
  itemNbr: string
  /** The shelf scan that found the item. */
  session: string
  zone: string
  aisle: number
  catgDesc?: string
  topstock: ShelfSpot
  finding: ShelfSpot & { code?: string }
}

/** The findings of a department by aisle name, and their total. */
interface DeptFindings {
  length: number
  [aisle: string]: FindingEntry[] | number
}

export interface DownstockDept {
  deptNbr: number
  deptDesc?: string
}

export interface Department {
  deptNbr: string
  deptDesc: string
  outsAndLowsDeptTotal: number
}

export interface DownstockAisle {
  aisleName: string
  outsAndLowsAisleTotal: number
  categories: Category[]
}

interface Category {
  categoryNbr: number
  categoryDesc: string
  outsAndLowsCategoryTotal: number
  sections: DownstockSection[]
}

/** The items to pull from one topstock section, from left to right. */
export interface DownstockSection {
  zone: string
  aisle: number
  section: number
  items: Downstock[]
}

export interface Downstock extends Pick<
  FindingEntry,
  'UPC' | 'itemNbr' | 'session' | 'topstock' | 'finding'
> {
  category: string
  modSection: string
  why: string
  itemDesc: string
  locationId: string | number
  shelfCap?: number
  isScanned: boolean
  isMissing: boolean
  /** What the back end was told about this finding, by this associate or a colleague. */
  sent?: 'CLOSED' | 'REJECTED' | 'unanswered'
  /** Whether the item's card is folded. */
  collapsed: boolean
}

export interface ShelfItemDetail {
  upc?: string | null
  itemNbr: string
  zone: string
  aisle: number
  itemDesc: string
  capacity: number
  locationId?: string | number
}

const reasons: Record<string, string> = { OUT: 'Out', LOW: 'PI ≤ SC' }

export const DownstockAdapter = {
  /** Leaves out departments that the store doesn't list. */
  adaptGetOutsLows(reply: Record<string, DeptFindings>, depts: readonly DownstockDept[]): Department[] {
    // The reply may hold more than departments.
    const numbers = byNumber(Object.keys(reply).filter(Number), Number)
    const known = numbers.flatMap((deptNbr) => {
      const dept = depts.find((one) => Number(one.deptNbr) === Number(deptNbr))
      if (!dept) return []
      return {
        deptNbr,
        deptDesc: formatName(dept.deptDesc ?? ''),
        outsAndLowsDeptTotal: reply[deptNbr]!.length,
      }
    })
    // An empty list would look like a store without outs.
    if (numbers.length && !known.length) throw new Error('the store lists none of these departments')
    return known
  },

  adaptGetDeptOutsLows: ({ length: _, ...aisles }: DeptFindings): DownstockAisle[] =>
    Object.entries(aisles as Record<string, FindingEntry[]>).map(([aisleName, sent]) => {
      const entries = list<FindingEntry>(sent)
      return { aisleName, outsAndLowsAisleTotal: entries.length, categories: categoriesOf(entries) }
    }),

  /**
   * Adds description and capacity to the items. If an item has several places, the one in this aisle is preferred.
   */
  adaptGetItemDetails({ zone, aisle, items }: DownstockSection, details: readonly ShelfItemDetail[]) {
    for (const item of items.filter(({ UPC }) => UPC.length >= 11)) {
      const known = details.filter(
        ({ upc, itemNbr }) => upc && upc.length >= 11 && (isSameItem(item, upc) || itemNbr === item.itemNbr),
      )
      const inZone = known.filter((one) => one.zone === zone)
      const detail = inZone.find((one) => one.aisle === aisle) ?? inZone[0] ?? known[0]
      if (!detail) continue
      const { itemDesc, capacity: shelfCap, locationId } = detail
      Object.assign(item, { shelfCap, ...filled({ itemDesc, locationId }) })
    }
  },
}

/** Compares without the check digit. */
export const upcOf = ({ UPC }: Pick<Downstock, 'UPC'>) => UPC.slice(0, 11)
export const isSameItem = (item: Pick<Downstock, 'UPC'>, code: string) => upcOf(item) === code.slice(0, 11)

/** Sorts the categories by the topstock section of their last finding. */
function categoriesOf(entries: FindingEntry[]): Category[] {
  const numbers = byNumber([...new Set(entries.map(({ category }) => category))], Number)
  const found = numbers.map((number) => entries.filter(({ category }) => category === number))
  return byNumber(found, (own) => own[own.length - 1]!.topstock.section).map((own) => ({
    categoryNbr: own[0]!.category,
    categoryDesc: own.find(({ catgDesc }) => catgDesc)?.catgDesc ?? 'Catg Desc Unavailable',
    outsAndLowsCategoryTotal: own.length,
    sections: sectionsOf(own),
  }))
}

function sectionsOf(entries: FindingEntry[]): DownstockSection[] {
  const numbers = byNumber([...new Set(entries.map(({ topstock }) => topstock.section))], Number)
  return numbers.map((section) => {
    const own = entries.filter(({ topstock }) => topstock.section === section)
    const { zone, aisle } = own[0]!
    return { zone, aisle, section, items: byNumber(own, ({ topstock }) => topstock.x).map(downstockOf) }
  })
}

const downstockOf = ({ category, modSection, finding, ...entry }: FindingEntry): Downstock => ({
  category: padLeft(category, 4),
  modSection: padLeft(modSection, 4),
  UPC: entry.UPC,
  itemNbr: entry.itemNbr,
  session: entry.session,
  topstock: entry.topstock,
  finding,
  why: reasons[finding.code ?? ''] ?? '',
  itemDesc: 'Item desc not found',
  locationId: 'XXXX',
  isScanned: false,
  isMissing: false,
  collapsed: false,
})

const byNumber = <T>(all: readonly T[], numberOf: (one: T) => number) =>
  [...all].sort((one, other) => numberOf(one) - numberOf(other))
