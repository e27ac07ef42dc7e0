import { supplyOut, type ReplenishmentDetails, type ReplenishmentOut } from '@/back-end/adapters/order-plan'
import type { OfferingReplenishment } from '@/back-end/adapters/product-offering'
import { hasFlag } from '@/core/app-config'
import { dateText, utcTime } from '@/core/formats/dates'
import { text } from '@/core/text'
import type { ReplenishmentOutDetails } from '@/shared/items/info-card/replenishment'
import type { ItemOnScreen } from '../item-on-screen/item-on-screen'

/** What the replenishment services know of an item. */
export interface Supply {
  /** Missing if the store has no order plan, or if it failed to load. */
  plan?: ReplenishmentDetails
  /** In stores abroad, why it cannot be supplied. */
  out?: ReplenishmentOut
}

/** The orders on their way. Undefined until the replenishment services have replied. */
export const ordersOf = ({ supply, replenishment }: ItemOnScreen): ReplenishmentDetails | undefined =>
  supply && (supply.plan ?? (replenishment && ordersOfOffering(replenishment)))

/** The offering tells how much is coming, but not when. */
const ordersOfOffering = ({ inTransitQty, onOrderQty, orsDate, arrDate }: OfferingReplenishment) => ({
  newOrder: { orderDate: orsDate, deliveryDate: arrDate },
  finalList: [
    { type: 'inTransit', quantity: inTransitQty } as const,
    { type: 'nextArrival', quantity: onOrderQty } as const,
  ],
  earlierOrders: { inTransitQty, nextItemArrivalQty: onOrderQty },
})

export function outDetailsOf({ supply, oruItemInfo }: ItemOnScreen): ReplenishmentOutDetails {
  const { plan, out } = supply ?? {}
  const isGone = Number(oruItemInfo?.OnHandQty) <= 0
  return {
    ...(plan ? outOfPlan(plan, isGone) : outOfRecord(out)),
    replenishmentMemo: out?.replenishmentMemo,
  }
}

/** Whether any service reports an outage, even if the order plan says otherwise. */
export const isSupplyOut = (item: ItemOnScreen) =>
  outDetailsOf(item).isOut || outOfRecord(item.supply?.out).isOut

/** The reason is shown if nothing is left, or if this store gets to see all reasons. */
function outOfPlan({ outsDto = {}, finalList }: ReplenishmentDetails, isGone: boolean) {
  const { outsReason, getWellDate } = outsDto
  const isTold = !!outsReason && (tellsReasons() || isGone)
  if (isTold && getWellDate && hasFlag('@UA-LTO')) return outUntil(getWellDate, outsReason)
  const isOut = (isTold && !getWellDate) || (isGone && finalList[0]?.type === supplyOut())
  if (!isOut) return { isOut }
  const next = finalList.find(({ type }) => ['nextArrival', 'plannedText', 'inTransit'].includes(type))
  return {
    isOut,
    outsDesc: text(supplyOut()),
    getWellDate: next && dateText(next.deliveryDate, 'ddd, MMM DD'),
  }
}

const outOfRecord = ({ replenishmentMemo, outsReason, getExpiryDate }: ReplenishmentOut = {}) =>
  replenishmentMemo && outsReason ? outUntil(getExpiryDate, outsReason) : { isOut: false }

const outUntil = (moment: string | undefined, reason: string) => ({
  isOut: true,
  outsDesc: text(supplyOut()) + (tellsReasons() ? ` - ${reason}` : ''),
  getWellDate: moment && dateText(utcTime(moment), 'MM/DD/YYYY'),
})

const tellsReasons = () => hasFlag('@UA-FENSEL-DESC')
