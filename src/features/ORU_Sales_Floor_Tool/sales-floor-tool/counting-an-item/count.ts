import type { BackroomLocation, ItemPlaces } from '@/back-end/adapters/product-locations'
import type { ItemMargin, ProductOffering } from '@/back-end/adapters/product-offering'
import { appScope } from '@/core/app-scope'
import { round10 } from '@/core/formats/helpers'
import { quantityOf, sum, type ShownQuantity } from '@/core/formats/quantity'
import type { ItemIndicators } from '@/shared/items/item-alerts-card/alerts'
import { shortenUpc, type HeaderItem } from '@/shared/items/item-info-header/header-item'

interface CountedQuantities {
  salesFloorQty?: ShownQuantity
  /** Counted by hand where the store counts without bins. */
  backroomQty?: ShownQuantity
}

/**
 * How far a count has come, with the quantities that were on the screen then.
 * - "open": it was handed in, and the store has not taken it for sure.
 * - "sent": the store has taken it.
 * - "leftOut": the associate doesn't hand it in, as its bins are still to be capped, or the books say the same.
 */
interface Progress extends CountedQuantities {
  step: 'open' | 'sent' | 'leftOut'
}

/** One item under count: what the store knows of it, and the quantities on the screen. */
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
  /** By the books. */
  onHand: { total: number; backroom: number }
  /** How much the shelf takes: as it is entered, by the books, and before it was changed here. */
  shelfCap: { entered?: ShownQuantity; known: number; former?: number }
  /** A former count that waits for a manager. */
  pending: CountedQuantities
  /** The waiting counts that the associate knows of: the one that was found, and their own. */
  known: CountedQuantities[]
  /** The item was scanned, which the quantity does not count yet. */
  isScanned: boolean
  /** Missing until it is handed in or left out for the first time. */
  progress?: Progress
  /** What was sent last had no answer. It may have been saved. */
  isUnclear?: boolean
  /** What was said when the capacity could not be saved. It is said once more with the count. */
  shelfCapFailure?: string
  /** Missing until the store has answered. */
  locations?: ItemPlaces
  hasLocationsFailed?: boolean
  hoursSinceDelivery?: number
  /** Which places the quantity counts became known after it was entered: the associate may not have seen it. */
  isHeadedAnew?: boolean
  /** The associate was asked whether there is really nothing left. */
  isDoubted?: boolean
}

export function newCount(
  offering: ProductOffering,
  isScanned: boolean,
  startsWith?: (count: Count) => ShownQuantity,
): Count {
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
    isWeighed: indicators.isVariableWeight === 'true' || indicators.fractionalOnHandInd === 'true',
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
    isScanned,
  }
  if (startsWith) pending.salesFloorQty = startsWith(count)
  Object.assign(count, pending)
  if (isScanned && pending.salesFloorQty !== undefined) countOneMore(count)
  return count
}

export function setProgress(count: Count, step: Progress['step']) {
  const { salesFloorQty, backroomQty } = count
  count.progress = { step, salesFloorQty, backroomQty }
}

/** Below zero when none is waiting. */
const waiting = (quantity: number) => (quantity >= 0 ? round10(quantity, -2) : undefined)

const MOST = 9999

/** Counts another unit that was scanned, and the one by whose scan the item was opened if it is not counted yet. */
export function countOneMore(count: Count) {
  const sofar = quantityOf(count.salesFloorQty)
  const next = sofar === undefined ? (count.isScanned ? 2 : 1) : Math.floor(sofar) + 1
  if (next <= MOST) count.salesFloorQty = next
  count.isScanned = false
}

export const isQuantity = (entered?: ShownQuantity) => (quantityOf(entered) ?? -1) >= 0

/** Bins that must be capped before the item's count can be handed in. */
export const binsToCap = ({ locations }: Count): BackroomLocation[] =>
  (locations?.backroom ?? []).filter(({ isAudited }) => isAudited === 'false')

/** A store's bins tell what the backroom holds, unless one of them doesn't. Otherwise the books do, as in clubs. */
export function inBackroom({ locations, onHand }: Count): number {
  const bins = appScope.isKorvoOrTallis === 'Korvo' ? locations?.backroom : undefined
  if (!bins || bins.some(({ qty }) => qty === undefined)) return onHand.backroom
  return bins.reduce((total, { qty }) => sum(total, qty!), 0)
}
