import type { ItemCount } from './counts.ts'

/** An item in the store's books. Quantities and names are those of the back end's replies. */
export interface Item {
  /** Without the check digit, as a scan delivers it. */
  upc: string
  itemNbr: string
  /** The prime item of the cross-reference chain. Mostly it is the item itself. */
  primeItemNbr: string
  primeUpcNbr: string
  /** The barcode on the item's case. */
  caseUpc: string
  description: string
  acctDeptNbr: string
  size: string
  color: string
  retail: number
  wasPrice: number
  /** In percent. */
  margin: number
  /** "EA" for pieces, "LB" for items sold by weight. */
  uom: string

  onHandQty: number
  fractionalOnHandQty: number
  backroomQty: number
  /** The quantity that is really in the bins, if it differs from the books. */
  binQty?: number
  shelfCapacityQty: number
  casePackQty: number
  /**
   * The backroom has the item only inside a ready-made display. The display's number, the item's quantity in it, and
   * the quantity of all its items.
   */
  assortment?: { itemNbr: string; quantity: number; total: number }
  onOrderQty: number
  /** The quantity that an associate has ordered and that has not been sent yet. */
  manualOrderQty: number
  manualOrderTime: string
  ordering?: Ordering
  /** Why the warehouse can't deliver the item, and until when. */
  supplyOut?: { reason: string; until?: string; memo?: string }
  inWhseQty: number
  inTransitQty: number
  pendingPickQty: number
  /** NO_COUNT while no count waits for approval. */
  pendingSalesFloorCountQty: number
  pendingBackroomCountQty: number
  /** The associate who made the pending count. */
  countedBy?: string
  /** Present while the item is on its department's list of counts. */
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
  /** In a chain of packs of different sizes: the number of pieces in this pack. */
  eaches?: number
  clearance?: { level: 1 | 2 | 3 | 4 | 'final'; isHomeOfficeInitiated: boolean }
  /** The reasons against a price change by the store itself. */
  priceChange?: PriceChange

  /** Date-times in UTC, such as "2027-01-04T00:00:00.000Z". */
  orderDate: string
  arrivalDate: string
  lastSaleDate: string
  lastScanDate: string

  salesFloor: SalesFloorPlace[]
}

/** The limits for an associate's order of this item. What is absent has the usual value. */
interface Ordering {
  most?: number
  canExceed?: boolean
  isAuthorized?: boolean
  /** The codes are negative, such as "-41". */
  refusal?: { code: string; description?: string }
}

/** Reasons are keys of the app's texts. */
interface PriceChange {
  blocked?: string
  blockedByHomeOffice?: string
  /** The reason against a clearance, and the one against a temporary price. */
  noClearance?: string
  noTemporaryPrice?: string
  underWay?: { description: string; startDate: string; endDate: string }
  /** Codes of pending events, such as "5000" for one that waits for a manager. */
  pending?: string[]
  /** The count that is needed before a new price is activated. */
  countFirst?: { screenActionCode: string; countReason: string }
}

export interface SalesFloorPlace {
  zone: string
  aisle: string
  section: string
  /** How the item belongs to this place, if it didn't come with a modular. */
  relationshipType?: string
  modular?: { planId: string; category: string; section: string; position: string }
}

/** The back end sends this number where there is no quantity. */
export const NO_COUNT = -999

/** Completes an item. Fields that are not given get the values of a plain item. */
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

/** Finds an item by its UPC, its number, the barcode of its case, or a weighed or shelf label. */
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

/** A shelf label: 4, then the item's number with leading zeros. */
export const shelfLabelOf = ({ itemNbr }: Pick<Item, 'itemNbr'>) => `4${itemNbr.padStart(10, '0')}`

/** The label of a weighed item has the price in its last digits, as in 2 12345 01099. */
const isWeighedLabel = (code: string, upc: string) =>
  code.length === 11 && code.startsWith('2') && code.slice(0, 6) === upc.slice(0, 6)

/** Adds the GS1 check digit. From the right, the digits are weighted by 3 and 1 in turn. */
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
