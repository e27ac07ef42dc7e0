import { appScope, isHomeStore } from '@/core/app-scope'
import { quantityOf, sum, type ShownQuantity } from '@/core/formats/quantity'
import type { TextKey } from '@/core/text'
import { binsToCap, inBackroom, isQuantity, type Count } from './count'
import type { CountOpener } from './count-opener'

const isClub = () => appScope.isKorvoOrTallis === 'Tallis'
export const isHomeClub = () => isClub() && !appScope.international

/**
 * Clubs of the home market hand a count in by leaving the screen, and by the button only when that went wrong, or
 * where leaving gives a price change up.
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
 * Which places the sales-floor quantity counts. Without bins it stands for all that a store has. Nothing is answered
 * until that is known.
 */
export function countedPlaces({ locations }: Count, { countsBackroom }: CountOpener) {
  if (!isHomeStore() || countsBackroom) return 'salesFloor'
  return locations && (locations.backroom.length ? 'salesFloor' : 'all')
}

/** Whether it has come to stand for other places than where it was entered. */
export const isMeaningNews = ({ isHeadedAnew, locations }: Count, { countsBackroom }: CountOpener) =>
  !!isHeadedAnew && !!locations && isHomeStore() && !countsBackroom

/** What stands over it. */
export function titleOf(count: Count, opener: CountOpener): TextKey {
  const places = countedPlaces(count, opener)
  if (places !== 'salesFloor') return places ? 'countAllLocations' : 'counts'
  return opener.isBrief && opener.isInCounts ? 'scanToCountTxt' : 'salesFloorCount'
}

/** Nothing can be counted where nobody knows what the bins hold. */
export const isBlocked = ({ hasLocationsFailed }: Count) => !isClub() && !!hasLocationsFailed

/** "onHand" counts all that the store has of an item, the others one side of it. */
export type CountKind = 'onHand' | 'salesFloor' | 'backroom'

/** What there is to hand in, if anything. */
export function kindOfCount(count: Count, opener: CountOpener, isSaving: boolean): CountKind | undefined {
  const { salesFloorQty, pending } = count
  // The store may have taken another quantity meanwhile.
  const isAlwaysNews = opener.countsUnchanged || isOpen(count)
  if (isHomeStore()) {
    const isNews = isAlwaysNews || isSaving || opener.isPreWork || differsFromBooks(count, opener)
    return isNews ? 'onHand' : undefined
  }
  const isNews = isAlwaysNews || !isSameQuantity(salesFloorQty, pending.salesFloorQty)
  if (isQuantity(salesFloorQty) && isNews) return 'salesFloor'
  return opener.countsBackroom ? 'backroom' : undefined
}

/** The books are in doubt, too, while a former count waits. */
function differsFromBooks(count: Count, { countsBackroom }: CountOpener) {
  const { pending, onHand, salesFloorQty = '', backroomQty = '' } = count
  if (pending.salesFloorQty !== undefined) return true
  const backroom = countsBackroom ? Number(backroomQty) : inBackroom(count)
  const isMoved = countsBackroom && backroom !== onHand.backroom
  return isMoved || sum(salesFloorQty, backroom) !== onHand.total
}

/** Whether there is a quantity to hand in, if only of one side. */
export const isCounted = ({ salesFloorQty, backroomQty }: Count, { countsBackroom }: CountOpener) =>
  isQuantity(salesFloorQty) || (countsBackroom && isQuantity(backroomQty))

/** The key of what keeps a count from being handed in. Not every count needs both sides. */
export function whatLacks(count: Count, opener: CountOpener, takesOneSide: boolean) {
  if (takesOneSide) return isCounted(count, opener) ? undefined : 'errEnterValidSalesFlrQty'
  if (!isQuantity(count.salesFloorQty)) return 'errEnterValidSalesFlrQty'
  if (opener.countsBackroom && !isQuantity(count.backroomQty)) return 'errEnterValidBackroomQty'
  if (!isHomeStore()) return
  if (!count.locations) return 'getProdLocServcFailTxt'
  if (binsToCap(count).length) return 'unCappedBinsMessage'
}

/** Why an item that is set to zero may be in the store nevertheless. */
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

/** Whether there is another quantity than at first. */
export const isTouched = ({ salesFloorQty, backroomQty, pending }: Count) =>
  isOther(salesFloorQty, pending.salesFloorQty) || isOther(backroomQty, pending.backroomQty)

/** The store may have a count of this item, or not. Entering another quantity doesn't settle that. */
export const isOpen = ({ progress }: Count) => progress?.step === 'open'

/** The store has what was entered. */
export const isCountSent = (count: Count) => hasCome(count, 'sent')

/** There is nothing left to do for what was entered. */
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

/** Where there was none before, every quantity is another one. */
export const isSameQuantity = (entered?: ShownQuantity, former?: ShownQuantity) =>
  former !== undefined && quantityOf(entered) === quantityOf(former)
