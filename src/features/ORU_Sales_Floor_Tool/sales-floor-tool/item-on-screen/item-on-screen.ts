import type { ManualOrderableStatus, POAssortmentInfo } from '@/back-end/adapters/item-details'
import type { OruItemInfoResult } from '@/back-end/adapters/item-info'
import type { ItemMargin, OfferingReplenishment, ProductOffering } from '@/back-end/adapters/product-offering'
import { formatDecimal } from '@/core/formats/format-decimal'
import { sum, type ShownQuantity } from '@/core/formats/quantity'
import type { TextKey } from '@/core/text'
import type { ItemIndicators } from '@/shared/items/item-alerts-card/alerts'
import { shortenUpc } from '@/shared/items/item-info-header/header-item'
import type { StockedItem } from '@/shared/items/item-inventory-card/stocked-item'
import type { Supply } from '../ordering/supply'

/** What the item screen knows of one item. The replies that fill it may arrive in any order. */
export interface ItemOnScreen {
  /** The header data of the item, with its quantities. */
  oruItemInfo?: StockedItem
  /** The error message if this header failed to load. */
  oruItemInfoErr?: TextKey
  /** The error message if the item's offering failed to load. */
  itemInfoErr?: TextKey
  replenishment?: OfferingReplenishment
  margin?: ItemMargin
  indicators?: ItemIndicators
  pdqInfo?: POAssortmentInfo
  /** Whether an associate can order it. */
  orderable?: ManualOrderableStatus
  supply?: Supply
  crossRef: boolean
  footer?: ItemFooter
  /** The on-hand quantity, and whether it already includes the fraction that the offering sends separately. */
  onHandQtyForRef: number
  isFractionCounted: boolean
}

interface ItemFooter {
  title: TextKey
  tipText: TextKey
  tipIcon: string
}

export const newItem = (): ItemOnScreen => ({
  crossRef: false,
  onHandQtyForRef: 0,
  isFractionCounted: false,
})

export function takeItemInfo(item: ItemOnScreen, answer: OruItemInfoResult) {
  const OnHandQty = answer.OnHandQty.quantity.amount
  const backRoomQty = answer.backRoomQty.quantity.amount
  item.onHandQtyForRef = OnHandQty
  item.oruItemInfo = Object.assign(answer.oruItemInfo, {
    OnHandQty,
    backRoomQty,
    salesFloorQty: answer.salesFloorQty.quantity.amount,
    sfQty: OnHandQty - backRoomQty,
    shelfCapQty: answer.shelfCapQty.quantity.amount,
  })
  shortenUpc(item.oruItemInfo)
  assignOruInfoWithQty(item)
}

export function takeOffering(item: ItemOnScreen, offering: ProductOffering) {
  const { replenishment, margin, indicators } = offering
  Object.assign(item, { replenishment, margin, indicators })
  item.crossRef = indicators.isInCrossReferenceChain === 'true'
  item.footer = footerOf(indicators)
  assignOruInfoWithQty(item)
}

/** Calculates the quantities from what is known so far. */
function assignOruInfoWithQty({
  oruItemInfo,
  onHandQtyForRef,
  isFractionCounted,
  replenishment,
}: ItemOnScreen) {
  if (!oruItemInfo) return
  const fraction = isFractionCounted ? 0 : (replenishment?.fractionalOnHandQty ?? 0)
  oruItemInfo.OnHandQty = formatDecimal(onHandQtyForRef + fraction)
  oruItemInfo.backRoomQty = formatDecimal(oruItemInfo.backRoomQty)
  oruItemInfo.salesFloorQty = formatDecimal(oruItemInfo.salesFloorQty)
  oruItemInfo.sfQty = formatDecimal(sum(oruItemInfo.OnHandQty, -oruItemInfo.backRoomQty))
}

/** Sets the backroom quantity to what the bins hold. The rest of the on-hand quantity is on the sales floor. */
export function takeBins(item: ItemOnScreen, quantity: ShownQuantity) {
  if (item.oruItemInfo) item.oruItemInfo.backRoomQty = quantity
  assignOruInfoWithQty(item)
}

/** Takes over newly counted quantities. An empty one leaves the quantity on the screen unchanged. */
export function changeQuantities(item: ItemOnScreen, salesFloor?: ShownQuantity, backroom?: ShownQuantity) {
  const { oruItemInfo } = item
  if (!oruItemInfo) return
  const isGiven = (quantity?: ShownQuantity) => quantity !== undefined && quantity !== ''
  if (isGiven(backroom)) oruItemInfo.backRoomQty = backroom!
  item.onHandQtyForRef = sum(isGiven(salesFloor) ? salesFloor! : oruItemInfo.sfQty, oruItemInfo.backRoomQty)
  item.isFractionCounted = true
  assignOruInfoWithQty(item)
}

/** The ready-made assortment, if the backroom has the item only in that form. */
export const assortmentOf = ({ pdqInfo }: ItemOnScreen) =>
  pdqInfo?.isOnlyInPOAssort === 'true' ? pdqInfo : undefined

/** How the back end marks the status of a replenished item, in every language. */
export const [ACTIVE, INACTIVE] = ['/ACTIVE', '/INACT']

export const isActive = ({ replenishment }: ItemOnScreen) =>
  !!replenishment?.replenishmentCarryStatus.includes(ACTIVE)

function footerOf({ isRecalled, isNonSellable }: ItemIndicators): ItemFooter | undefined {
  if (isRecalled === 'true') {
    return {
      title: 'salesFlrToolItemRecallTitle',
      tipText: 'salesFlrToolItemRecall',
      tipIcon: 'recall',
    }
  }
  if (isNonSellable === 'true') {
    return {
      title: 'salesFlrToolItemNonSellableTitle',
      tipText: 'salesFlrToolPrdNonSell',
      tipIcon: 'nonSale',
    }
  }
}

const soldThroughElsewhere = ['EOL', 'NOT TRT', 'NON TRT', 'DELETED']

/** Reads from the option under which the store carries an item whether it is discontinued or deleted. */
export function endOfSale({ replenishmentCarryOption }: OfferingReplenishment) {
  const option = replenishmentCarryOption.toUpperCase()
  return { isEOS: option.includes('EOS'), isEOL: soldThroughElsewhere.some((mark) => option.includes(mark)) }
}
