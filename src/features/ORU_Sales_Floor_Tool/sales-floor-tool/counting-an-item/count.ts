import type { BackroomLocation, ItemPlaces } from '@/back-end/adapters/product-locations'
import type { ItemMargin, ProductOffering } from '@/back-end/adapters/product-offering'
import { appScope } from '@/core/app-scope'
import { round10 } from '@/core/formats/helpers'
import { highestQuantity, quantityOf, sum, type ShownQuantity } from '@/core/formats/quantity'
import type { ItemIndicators } from '@/shared/items/item-alerts-card/alerts'
import { shortenUpc, type HeaderItem } from '@/shared/items/item-info-header/header-item'
import { isWeighed } from '@/shared/items/weighed'
import { readLabel } from '@/shared/outs'
import type { SoFar } from '../department-counts/round-so-far'

export interface CountedQuantities {
  salesFloorQty?: ShownQuantity
  /** Entered by hand in stores that count without bins. */
  backroomQty?: ShownQuantity
}

/**
 * How far the count has come, with the quantities that were on the screen then.
 * - "open": it was sent, but the store may not have recorded it.
 * - "sent": the store has recorded it.
 * - "leftOut": it needs no sending, because its bins must be capped first or the quantity is already on record.
 */
interface Progress extends CountedQuantities {
  step: 'open' | 'sent' | 'leftOut'
}

/** An item being counted: what the store knows of it, and the quantities on the screen. */
export interface Count extends CountedQuantities {
  info: HeaderItem & {
    itemNbr: string
    primeItemNbr: string
    acctDeptNbr: string
    caseQty: number
    /** Its quantities are weights, not pieces. */
    isWeighed: boolean
  }
  indicators: ItemIndicators
  margin: ItemMargin
  /** The quantities on record. */
  onHand: { total: number; backroom: number }
  /** The capacity of the shelf: as entered, as on record, and as it was before this screen changed it. */
  shelfCap: { entered?: ShownQuantity; known: number; former?: number }
  /** An earlier count that waits for a manager's approval. */
  pending: CountedQuantities
  /** The pending counts that the associate knows of: the one found at the start, and their own. */
  known: CountedQuantities[]
  /** The quantity that this round has counted before, if nothing is pending. The sales-floor quantity starts from it. */
  former?: number
  /** The sales-floor quantity as it was at first, and with each scan since. If it is another one now, it was typed. */
  scannedQty?: ShownQuantity
  /** The associate scanned the item, and the quantity doesn't include that unit yet. */
  isScanned: boolean
  /** Missing until the count is sent or left out for the first time. */
  progress?: Progress
  /** The reply to the last request was lost, so the store may have saved it. */
  isUnclear?: boolean
  /** The error message for the shelf capacity. It is shown again together with the outcome of the count. */
  shelfCapFailure?: string
  /** Missing until the back end has replied. */
  locations?: ItemPlaces
  hasLocationsFailed?: boolean
  hoursSinceDelivery?: number
  /**
   * The quantity was entered before the bins were known, or they hold another quantity since. They decide which places
   * it covers, so it may mean something else now.
   */
  isHeadedAnew?: boolean
  /** The associate was asked whether there is really nothing left. */
  isDoubted?: boolean
}

export function newCount(offering: ProductOffering, startsWith?: (count: Count) => ShownQuantity): Count {
  const { globalTradeItem, item, accountingDepartment, itemInfo, price, replenishment, indicators } = offering
  const info = {
    ...itemInfo,
    upc: globalTradeItem.gtin,
    itemNbr: item.number,
    primeItemNbr: item.primeItem ?? item.number,
    acctDeptNbr: accountingDepartment?.number ?? '',
    description: globalTradeItem.description ?? '',
    retail: price?.amount?.value,
    caseQty: replenishment.casePackQty,
    isWeighed: isWeighed(indicators),
  }
  shortenUpc(info)
  const pending: CountedQuantities = {
    salesFloorQty: waiting(replenishment.pendingSalesFloorCountQty),
    backroomQty: waiting(replenishment.pendingBackroomCountQty),
  }
  const count: Count = {
    info,
    indicators,
    margin: offering.margin,
    onHand: {
      total: sum(replenishment.onHandQty, replenishment.fractionalOnHandQty),
      backroom: replenishment.backroomQty,
    },
    shelfCap: { entered: replenishment.shelfCap, known: replenishment.shelfCap },
    pending,
    known: [{ ...pending }],
    isScanned: false,
  }
  if (startsWith) pending.salesFloorQty = startsWith(count)
  Object.assign(count, pending, { scannedQty: pending.salesFloorQty })
  return count
}

/** Goes on from what this round has counted or scanned before. A count that waits for approval is newer. */
export function goOnFrom({ counted, isScanned = false }: SoFar, count: Count) {
  if (count.salesFloorQty !== undefined) return
  if (counted === undefined) count.isScanned = isScanned
  else Object.assign(count, { salesFloorQty: counted, scannedQty: counted, former: counted })
}

/** Whether the scanned code is on the item itself. A shelf label only names the item. */
export const isPieceOf = ({ info }: Count, scanned: string | number) =>
  !readLabel(String(scanned)).itemNbr || Number(scanned) === Number(info.upc)

/** The scan that opens an item counts at once only if there is something to add it to. */
export function countFirstScan(count: Count) {
  if (count.isScanned || count.salesFloorQty !== undefined) countOneMore(count)
  else count.isScanned = true
}

export function setProgress(count: Count, step: Progress['step']) {
  const { salesFloorQty, backroomQty } = count
  count.progress = { step, salesFloorQty, backroomQty }
}

/** The back end sends a negative quantity if no count is pending. */
const waiting = (quantity: number) => (quantity >= 0 ? round10(quantity, -2) : undefined)

const MOST = highestQuantity()

/**
 * Counts one more scanned unit. Also counts the unit whose scan opened the item, if the quantity doesn't include it
 * yet.
 */
export function countOneMore(count: Count): true {
  const sofar = quantityOf(count.salesFloorQty)
  const isTyped = count.salesFloorQty !== count.scannedQty
  const next = sofar === undefined ? (count.isScanned ? 2 : 1) : Math.floor(sofar) + 1
  if (next <= MOST) count.salesFloorQty = next
  if (!isTyped) count.scannedQty = count.salesFloorQty
  count.isScanned = false
  return true
}

/** The comparison of quantities. An empty one is not zero. */
export const isSame = (one?: ShownQuantity, other?: ShownQuantity) => quantityOf(one) === quantityOf(other)

export const isQuantity = (entered?: ShownQuantity) => (quantityOf(entered) ?? -1) >= 0

/** The bins that must be capped before the item's count can be submitted. */
export const binsToCap = ({ locations }: Count): BackroomLocation[] =>
  (locations?.backroom ?? []).filter(({ isAudited }) => isAudited === 'false')

/**
 * In stores, the backroom quantity is the sum of the bins. In clubs, or if the quantity of a bin is unknown, it is
 * the one on record.
 */
export function inBackroom({ locations, onHand }: Count): number {
  const bins = appScope.isKorvoOrTallis === 'Korvo' ? locations?.backroom : undefined
  if (!bins || bins.some(({ qty }) => qty === undefined)) return onHand.backroom
  return bins.reduce((total, { qty }) => sum(total, qty!), 0)
}
