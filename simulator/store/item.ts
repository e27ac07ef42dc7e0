import type { ItemCount } from './counts.ts'

/** One item as the store's books know it. Quantities and names are those that the back end's replies use. */
export interface Item {
  /** Digits without the check digit, as a scan delivers them. */
  upc: string
  itemNbr: string
  /** The item and UPC that stand for the item's cross-reference chain; mostly its own. */
  primeItemNbr: string
  primeUpcNbr: string
  /** The barcode on its case. */
  caseUpc: string
  description: string
  acctDeptNbr: string
  size: string
  color: string
  retail: number
  wasPrice: number
  /** In percent. */
  margin: number
  /** "EA", or "LB" for what is sold by weight. */
  uom: string

  onHandQty: number
  fractionalOnHandQty: number
  backroomQty: number
  /** What its bins really hold, where the books say otherwise. */
  binQty?: number
  shelfCapacityQty: number
  casePackQty: number
  /** The backroom holds it only in a ready-made display: that one's number, its own share, and all that is in it. */
  assortment?: { itemNbr: string; quantity: number; total: number }
  onOrderQty: number
  /** Ordered by an associate, not yet sent off. */
  manualOrderQty: number
  manualOrderTime: string
  ordering?: Ordering
  /** Why the warehouse cannot send it, and until when. */
  supplyOut?: { reason: string; until?: string; memo?: string }
  inWhseQty: number
  inTransitQty: number
  pendingPickQty: number
  /** NO_COUNT while no count waits for approval. */
  pendingSalesFloorCountQty: number
  pendingBackroomCountQty: number
  /** Who took the count that waits. */
  countedBy?: string
  /** Set while the item's department is to count it. */
  count?: ItemCount

  carryOption: string
  isActive: boolean
  isRecalled: boolean
  isOnFeature: boolean
  hasEASTag: boolean
  isHazmat: boolean
  isNonSellable: boolean
  isOnPromotion: boolean
  isOnRollback: boolean
  isVariableWeight: boolean
  isWicEligible: boolean
  isInCrossReferenceChain: boolean
  /** In a chain of packs of different sizes: how many eaches this one counts. */
  eaches?: number
  clearance?: { level: 1 | 2 | 3 | 4 | 'final'; isHomeOfficeInitiated: boolean }
  /** What stands in the way of a price change that the store makes by itself. */
  priceChange?: PriceChange

  /** Date-times in UTC, such as "2027-01-04T00:00:00.000Z". */
  orderDate: string
  arrivalDate: string
  lastSaleDate: string
  lastScanDate: string

  salesFloor: SalesFloorPlace[]
}

/** What an associate may order of an item; the rest is as usual. */
interface Ordering {
  most?: number
  canExceed?: boolean
  isAuthorized?: boolean
  /** Codes are below zero, such as "-41". */
  refusal?: { code: string; description?: string }
}

/** Reasons are keys of the app's texts. */
interface PriceChange {
  blocked?: string
  blockedByHomeOffice?: string
  /** Why each kind is refused. */
  noClearance?: string
  noTemporaryPrice?: string
  underWay?: { description: string; startDate: string; endDate: string }
  /** Kinds of events, such as "5000" for one that waits for a manager. */
  pending?: string[]
  /** What has to be counted before a new price counts. */
  countFirst?: { screenActionCode: string; countReason: string }
}

export interface SalesFloorPlace {
  zone: string
  aisle: string
  section: string
  /** How an item belongs here that was not planned with its modular. */
  relationshipType?: string
  modular?: { planId: string; category: string; section: string; position: string }
}

/** What the back end says in place of a quantity. */
export const NO_COUNT = -999

/** A whole item of what is known about it. The rest reads like a plain item on the shelf. */
export function newItem(known: Partial<Item> & { upc: string }): Item {
  const itemNbr = known.itemNbr ?? String(Number(known.upc) % 1_000_000_000)
  return {
    itemNbr,
    primeItemNbr: itemNbr,
    primeUpcNbr: known.upc,
    caseUpc: withCheckDigit('1' + known.upc.slice(-12).padStart(12, '0')),
    description: `Item ${itemNbr}`,
    acctDeptNbr: '92',
    size: '',
    color: '',
    retail: 1,
    wasPrice: known.retail ?? 1,
    margin: 24,
    uom: 'EA',
    onHandQty: 0,
    fractionalOnHandQty: 0,
    backroomQty: 0,
    shelfCapacityQty: 0,
    casePackQty: 12,
    onOrderQty: 0,
    manualOrderQty: 0,
    manualOrderTime: '',
    inWhseQty: 0,
    inTransitQty: 0,
    pendingPickQty: 0,
    pendingSalesFloorCountQty: NO_COUNT,
    pendingBackroomCountQty: NO_COUNT,
    carryOption: '',
    isActive: true,
    isRecalled: false,
    isOnFeature: false,
    hasEASTag: false,
    isHazmat: false,
    isNonSellable: false,
    isOnPromotion: false,
    isOnRollback: false,
    isVariableWeight: false,
    isWicEligible: false,
    isInCrossReferenceChain: false,
    orderDate: daysFromNow(1),
    arrivalDate: daysFromNow(3),
    lastSaleDate: daysFromNow(-1),
    lastScanDate: '',
    salesFloor: [],
    ...known,
  }
}

export const roomOnShelf = ({ shelfCapacityQty, onHandQty, backroomQty }: Item) =>
  shelfCapacityQty - (onHandQty - backroomQty)

/** The item behind what was scanned or typed: its UPC, its number, its case, its weighed or its shelf label. */
export function findItem(items: Item[], code: string | number): Item | undefined {
  const wanted = Number(code)
  return (
    items.find((item) => Number(item.upc) === wanted) ??
    items.find((item) => Number(item.itemNbr) === wanted) ??
    items.find((item) => Number(item.caseUpc) === wanted) ??
    items.find((item) => item.isVariableWeight && isWeighedLabel(String(code), item.upc)) ??
    items.find((item) => String(code) === shelfLabelOf(item))
  )
}

/** 4 00000 12345 */
export const shelfLabelOf = ({ itemNbr }: Pick<Item, 'itemNbr'>) => `4${itemNbr.padStart(10, '0')}`

/** A weighed label carries the price in its last digits: 2 12345 01099. */
const isWeighedLabel = (code: string, upc: string) =>
  code.length === 11 && code.startsWith('2') && code.slice(0, 6) === upc.slice(0, 6)

/** GS1: the digits count three and one times in turn, from the right. */
export function withCheckDigit(digits: string) {
  const sum = [...digits]
    .reverse()
    .reduce((total, digit, place) => total + Number(digit) * (place % 2 ? 1 : 3), 0)
  return digits + ((10 - (sum % 10)) % 10)
}

export function daysFromNow(days: number) {
  const day = new Date()
  day.setUTCHours(0, 0, 0, 0)
  day.setUTCDate(day.getUTCDate() + days)
  return day.toISOString()
}
