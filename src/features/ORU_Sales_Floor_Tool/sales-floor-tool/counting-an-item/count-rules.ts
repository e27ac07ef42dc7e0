import { appScope, isHomeStore } from '@/core/app-scope'
import { quantityOf, sum, type ShownQuantity } from '@/core/formats/quantity'
import type { TextKey } from '@/core/text'
import { binsToCap, inBackroom, isQuantity, type Count } from './count'
import type { CountOpener } from './count-opener'

const isClub = () => appScope.isKorvoOrTallis === 'Tallis'
export const isHomeClub = () => isClub() && !appScope.international

/**
 * In clubs of the home market, leaving the screen submits the count. They need the button only if that failed, or if
 * leaving would cancel a price change.
 */
export function canUpdate(count: Count, opener: CountOpener) {
  if (isClub()) return appScope.international || isOpen(count) || opener.isSipc
  if (!count.locations) return appScope.international
  const isCounted =
    isQuantity(count.salesFloorQty) && (!opener.countsBackroom || isQuantity(count.backroomQty))
  return isCapped(count, opener) && (isCounted || opener.isPreWork)
}

export const isCapped = (count: Count, { countsByItem }: CountOpener) =>
  !binsToCap(count).length || (appScope.international && !countsByItem)

/**
 * Which places the sales-floor quantity covers. If the item is in no bin, it covers the whole store. Returns
 * undefined until the bins are known.
 */
export function countedPlaces({ locations }: Count, { countsBackroom }: CountOpener) {
  if (!isHomeStore() || countsBackroom) return 'salesFloor'
  return locations && (locations.backroom.length ? 'salesFloor' : 'all')
}

/** Whether the quantity was entered before it was known what the bins hold. */
export const isMeaningNews = ({ isHeadedAnew, locations }: Count, { countsBackroom }: CountOpener) =>
  !!isHeadedAnew && !!locations && isHomeStore() && !countsBackroom

/** The heading above the quantity. */
export function titleOf(count: Count, opener: CountOpener): TextKey {
  const places = countedPlaces(count, opener)
  if (places !== 'salesFloor') return places ? 'countAllLocations' : 'counts'
  return opener.isBrief && opener.isInCounts ? 'scanToCountTxt' : 'salesFloorCount'
}

/** A store can't count an item if the lookup of its bins failed. */
export const isBlocked = ({ hasLocationsFailed }: Count) => !isClub() && !!hasLocationsFailed

/** "onHand" counts all that the store has of an item. The others count only the sales floor or only the backroom. */
export type CountKind = 'onHand' | 'salesFloor' | 'backroom'

/** Which kind of count to submit. Returns undefined if there is nothing new. */
export function kindOfCount(count: Count, opener: CountOpener, isSaving: boolean): CountKind | undefined {
  const { salesFloorQty, pending } = count
  // An earlier request may have changed the quantity in the store, so an unchanged one must be sent, too.
  const isAlwaysNews = opener.countsUnchanged || isOpen(count)
  if (isHomeStore()) {
    const isNews = isAlwaysNews || isSaving || opener.isPreWork || differsFromBooks(count, opener)
    return isNews ? 'onHand' : undefined
  }
  const isNews = isAlwaysNews || !isSameQuantity(salesFloorQty, pending.salesFloorQty)
  if (isQuantity(salesFloorQty) && isNews) return 'salesFloor'
  return opener.countsBackroom ? 'backroom' : undefined
}

/** While an earlier count is pending, the quantity on record is uncertain. */
function differsFromBooks(count: Count, { countsBackroom }: CountOpener) {
  const { pending, onHand, salesFloorQty = '', backroomQty = '' } = count
  if (pending.salesFloorQty !== undefined) return true
  const backroom = countsBackroom ? Number(backroomQty) : inBackroom(count)
  const isMoved = countsBackroom && backroom !== onHand.backroom
  return isMoved || sum(salesFloorQty, backroom) !== onHand.total
}

/** Whether there is a quantity to submit, even if only for one place. */
export const isCounted = ({ salesFloorQty, backroomQty }: Count, { countsBackroom }: CountOpener) =>
  isQuantity(salesFloorQty) || (countsBackroom && isQuantity(backroomQty))

/**
 * Returns the text that says what is missing before the count can be submitted. Some counts need only one quantity.
 */
export function whatLacks(count: Count, opener: CountOpener, takesOneSide: boolean) {
  if (takesOneSide) return isCounted(count, opener) ? undefined : 'errEnterValidSalesFlrQty'
  if (!isQuantity(count.salesFloorQty)) return 'errEnterValidSalesFlrQty'
  if (opener.countsBackroom && !isQuantity(count.backroomQty)) return 'errEnterValidBackroomQty'
  if (!isHomeStore()) return
  if (!count.locations) return 'getProdLocServcFailTxt'
  if (binsToCap(count).length) return 'unCappedBinsMessage'
}

/** Why an item may still be in the store although the associate sets it to zero. */
export function doubtOf(count: Count) {
  if (count.indicators.isOnFeature === 'true') return 'FEATURE'
  const { hoursSinceDelivery = 0 } = count
  if (!inBackroom(count) && hoursSinceDelivery > 0 && hoursSinceDelivery < 6) return 'RECENTDELIVERY'
}

/** Whether the associate would lose something by leaving. */
export function hasUnsentChange(count: Count, opener: CountOpener): boolean {
  if (isOpen(count) || hasNewShelfCap(count)) return true
  if (isHomeClub()) return false
  if (isTouched(count)) return true
  if (opener.isPreWork && binsToCap(count).length && isQuantity(count.salesFloorQty)) return true
  return canUpdate(count, opener) && !isAsItWas(count, opener)
}

/** Whether the associate has changed a quantity. */
export const isTouched = ({ salesFloorQty, backroomQty, pending }: Count) =>
  isOther(salesFloorQty, pending.salesFloorQty) || isOther(backroomQty, pending.backroomQty)

/** Whether a count was sent that the store may not have recorded. Entering another quantity doesn't change that. */
export const isOpen = ({ progress }: Count) => progress?.step === 'open'

/** Whether the store has recorded the quantities on the screen. */
export const isCountSent = (count: Count) => hasCome(count, 'sent')

/** Whether nothing is left to do for the quantities on the screen. */
export const isDone = (count: Count) =>
  (isCountSent(count) || hasCome(count, 'leftOut')) && !hasNewShelfCap(count)

const hasCome = ({ progress, salesFloorQty, backroomQty }: Count, step: 'sent' | 'leftOut') =>
  progress?.step === step &&
  !isOther(salesFloorQty, progress.salesFloorQty) &&
  !isOther(backroomQty, progress.backroomQty)

export const hasNewShelfCap = ({ shelfCap: { entered, known } }: Count) => isOther(entered, known)

/** An empty quantity is not zero. */
const isOther = (one?: ShownQuantity, other?: ShownQuantity) => quantityOf(one) !== quantityOf(other)

function isAsItWas(count: Count, { countsBackroom }: CountOpener) {
  const { pending, onHand } = count
  const isBackroomSame = countsBackroom
    ? isSameQuantity(count.backroomQty, pending.backroomQty)
    : inBackroom(count) === Number(pending.backroomQty || onHand.backroom)
  return isSameQuantity(count.salesFloorQty, pending.salesFloorQty) && isBackroomSame
}

/** If there was no quantity before, every entered one is different. */
export const isSameQuantity = (entered?: ShownQuantity, former?: ShownQuantity) =>
  former !== undefined && quantityOf(entered) === quantityOf(former)
