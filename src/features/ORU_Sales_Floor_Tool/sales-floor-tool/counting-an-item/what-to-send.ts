import { appScope, isHomeStore } from '@/core/app-scope'
import { sum } from '@/core/formats/quantity'
import { binsToCap, inBackroom, isQuantity, isSame, type Count } from './count'
import type { CountOpener } from './count-opener'
import {
  canUpdate,
  hasNewShelfCap,
  hasUnsentChange,
  isCapped,
  isCounted,
  isCountSent,
  isHomeClub,
  isOpen,
  isTouched,
} from './count-rules'

/** What the associate does: tap one of the buttons, scan the next item, or leave the screen. */
export type Occasion = 'update' | 'save' | 'nextItem' | 'leave'

/**
 * "submit" needs all quantities. "save" keeps the count for later, with what there is. "handIn" also takes what there
 * is, even if nothing has changed.
 */
export type Way = 'submit' | 'save' | 'handIn'

interface Plan {
  asks?: 'isZeroMeant' | 'isShelfCapAlone'
  /** How to send the count. Missing if it is left out. */
  way?: Way
  isWithShelfCap?: boolean
}

/** What to ask, and what to send then. */
export function planOf(count: Count, opener: CountOpener, occasion: Occasion): Plan {
  const { countsByItem, countsBackroom, isPreWork, isSipc } = opener
  const isSavedForLater = countsByItem && !isHomeClub() && !canUpdate(count, opener)
  if (occasion === 'nextItem') {
    // An earlier count that still waits for its bins to be capped doesn't stop the next item.
    const isWaiting = isHomeStore() && !canUpdate(count, opener) && !hasUnsentChange(count, opener)
    return isWaiting ? {} : { way: isSavedForLater ? 'save' : 'submit' }
  }

  const isWithShelfCap = hasNewShelfCap(count)
  if (isWithShelfCap && isCountSent(count)) return { isWithShelfCap }
  if (occasion === 'save') return { way: 'save', isWithShelfCap }
  if (isWithShelfCap) {
    const isNews = isHomeClub() ? isCounted(count, opener) : isTouched(count) || isOpen(count)
    if (!isNews) return { isWithShelfCap }
    if (!isCapped(count, opener)) return { asks: 'isShelfCapAlone', isWithShelfCap }
  }
  if (isHomeClub() && (isWithShelfCap || occasion === 'leave')) return { way: 'handIn', isWithShelfCap }

  const isLeaving = occasion === 'leave' && !isWithShelfCap
  if (isLeaving && (countsBackroom || isSavedForLater)) return { way: 'save' }
  const isAsked = isSipc || (!appScope.international && (isLeaving || !countsByItem))
  if (!isAsked) return { way: 'submit', isWithShelfCap }
  const way = isPreWork && binsToCap(count).length ? 'save' : 'submit'
  return { asks: 'isZeroMeant', way, isWithShelfCap }
}

/** "onHand" counts all that the store has of an item. The others count only the sales floor or only the backroom. */
export type CountKind = 'onHand' | 'salesFloor' | 'backroom'

/** Which kind of count to send. Returns undefined if there is nothing new. */
export function kindOfCount(count: Count, opener: CountOpener, way: Way): CountKind | undefined {
  const { salesFloorQty, pending } = count
  // An earlier request may have changed the quantity in the store, so an unchanged one must be sent, too.
  const isAlwaysNews = opener.countsUnchanged || isOpen(count)
  if (isHomeStore()) {
    const isNews = isAlwaysNews || way === 'save' || opener.isPreWork || differsFromBooks(count, opener)
    return isNews ? 'onHand' : undefined
  }
  const isNews = isAlwaysNews || !isSame(salesFloorQty, pending.salesFloorQty)
  if (isQuantity(salesFloorQty) && isNews) return 'salesFloor'
  if (opener.countsBackroom) return 'backroom'
  return way === 'handIn' ? 'salesFloor' : undefined
}

/** While an earlier count is pending, the quantity on record is uncertain. */
function differsFromBooks(count: Count, { countsBackroom }: CountOpener) {
  const { pending, onHand, salesFloorQty = '', backroomQty = '' } = count
  if (pending.salesFloorQty !== undefined) return true
  const backroom = countsBackroom ? Number(backroomQty) : inBackroom(count)
  const isMoved = countsBackroom && backroom !== onHand.backroom
  return isMoved || sum(salesFloorQty, backroom) !== onHand.total
}

/**
 * Returns the text that says what is missing before the count can be submitted. Some counts need only one quantity.
 */
export function whatLacks(count: Count, opener: CountOpener, way: Way) {
  if (way !== 'submit') return isCounted(count, opener) ? undefined : 'errEnterValidSalesFlrQty'
  if (!isQuantity(count.salesFloorQty)) return 'errEnterValidSalesFlrQty'
  if (opener.countsBackroom && !isQuantity(count.backroomQty)) return 'errEnterValidBackroomQty'
  if (!isHomeStore()) return
  if (!count.locations) return 'getProdLocServcFailTxt'
  if (binsToCap(count).length) return 'unCappedBinsMessage'
}
