/*
 * Turns what is known about an item into the rows of its alerts card. `alertsOf` checks a fixed
 * list of conditions, which yield either an alert or false, and then drops the false ones, so the
 * order of that list is the order of the rows. The builders for pending picks and counts are
 * exported too, so that one such row can be made from a new quantity without the other indicators.
 */
import { supplyOut } from '@/back-end/adapters/order-plan'
import type { OfferingIndicators } from '@/back-end/adapters/product-offering'
import { formatDecimal } from '@/core/formats/format-decimal'
import type { TextKey } from '@/core/text'

/** What is known about an item besides its quantities, from the offering and from the item screen. */
export interface ItemIndicators extends Partial<OfferingIndicators> {
  /** Discontinued, and sold out at its usual place. */
  isEOS?: boolean
  /** Deleted, and sold out at the clearance location. */
  isEOL?: boolean
  /**
   * Compared with the string 'true', like the flags of the offering, so 'false' raises no alert
   * although it is a truthy string.
   */
  isReplenishmentOut?: string
}

export interface ItemAlert {
  icon: string
  color?: string
  desc: TextKey
  quantity?: number | string
}

/** The alerts for an item, in their order on the card. */
export function alertsOf(item: ItemIndicators): ItemAlert[] {
  // A missing quantity gets a value that fails its test below: 0 is not above 0, and -1 is not at
  // least 0. A count of 0 does show.
  const { pendingPickQty = 0, pendingSalesFloorCountQty = -1 } = item
  const alerts: (ItemAlert | false)[] = [
    pendingPickQty > 0 && pendingPick(pendingPickQty),
    // A negative quantity means that no count is pending.
    pendingSalesFloorCountQty >= 0 && pendingCount(pendingSalesFloorCountQty),
    item.isRecalled === 'true' && { icon: 'recall', desc: 'salesFlrToolItemRecall' },
    item.isOnFeature === 'true' && { icon: 'flag', color: 'var(--good)', desc: 'salesFlrToolItemFeature' },
    item.hasEASTag === 'true' && { icon: 'eas', desc: 'salesFlrToolPrdEAS' },
    item.isNonSellable === 'true' && { icon: 'nonSale', desc: 'salesFlrToolPrdNonSell' },
    item.isOnClearance === 'true' && { icon: 'clearance', desc: clearanceText(item) },
    item.isOnRollback === 'true' && { icon: 'rollback', desc: 'salesFlrToolPrdOnRollback' },
    item.isHazmat === 'true' && { icon: 'hazmat', desc: 'salesFlrToolHazmat' },
    item.isWicEligible === 'true' && { icon: 'wic', desc: 'salesFlrToolWIC' },
    item.isOnPromotion === 'true' && {
      icon: 'navigate',
      color: 'var(--info)',
      desc: 'salesFlrToolPrdOnPromo',
    },
    item.isReplenishmentOut === 'true' && { icon: 'lto', desc: supplyOut() },
    (item.isEOS || item.isEOL || false) && {
      icon: 'discontinued',
      desc: item.isEOS ? 'salesFlrToolEOS' : 'salesFlrToolEOL',
    },
  ]
  return alerts.filter((alert) => alert !== false)
}

export const pendingPick = (quantity: number | string): ItemAlert => ({
  icon: 'warning',
  color: 'var(--bad)',
  desc: 'salesFlrToolPendingPick',
  quantity,
})

/**
 * The count is formatted, so 1.257 shows as 1.26, while the quantity of a pending pick is passed
 * on as it comes.
 */
export const pendingCount = (quantity: number | string): ItemAlert => ({
  icon: 'tags',
  color: 'var(--info)',
  desc: 'salesFlrToolPendingSFCount',
  quantity: formatDecimal(quantity),
})

const clearanceTexts: Record<string, TextKey> = {
  1: 'salesFlrToolPrdOnFirstClearance',
  2: 'salesFlrToolPrdOnFollowUpClearance',
  3: 'salesFlrToolPrdOnFollowUpClearance',
  4: 'salesFlrToolPrdOnFollowUpClearance',
  final: 'salesFlrToolPrdOnFinalClearance',
}

/**
 * The level counts if the clearance is also marked as `isClearanceHOInitiated`. Level 3 then finds
 * the follow-up text under the key '3'. Without the mark, or with a level that is not in the
 * table, the general clearance text is used.
 */
function clearanceText({ isClearanceHOInitiated, clearanceLevel = '' }: ItemIndicators) {
  const ofThisLevel = isClearanceHOInitiated === 'true' ? clearanceTexts[clearanceLevel] : undefined
  return ofThisLevel ?? 'salesFlrToolPrdOnClearance'
}

declare module '@/core/events' {
  interface NewsEvents {
    refreshAlertsData: [indicators: ItemIndicators, itemNbr?: string]
  }
}
