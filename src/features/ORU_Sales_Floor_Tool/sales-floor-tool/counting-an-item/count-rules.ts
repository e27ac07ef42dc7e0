import { appScope, isHomeStore } from '@/core/app-scope'
import type { TextKey } from '@/core/text'
import { binsToCap, inBackroom, isQuantity, isSame, type Count, type CountedQuantities } from './count'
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

/** Whether there is a quantity to submit, even if only for one place. */
export const isCounted = ({ salesFloorQty, backroomQty }: Count, { countsBackroom }: CountOpener) =>
  isQuantity(salesFloorQty) || (countsBackroom && isQuantity(backroomQty))

/** Why an item may still be in the store although the associate sets it to zero. */
export function doubtOf(count: Count) {
  if (count.indicators.isOnFeature === 'true') return 'FEATURE'
  const { hoursSinceDelivery = 0 } = count
  if (!inBackroom(count) && hoursSinceDelivery > 0 && hoursSinceDelivery < 6) return 'RECENTDELIVERY'
}

/** Whether the associate would lose something by leaving. */
export function hasUnsentChange(count: Count, opener: CountOpener): boolean {
  if (isOpen(count) || hasNewShelfCap(count)) return true
  if (isHomeClub() || isAsBefore(count)) return false
  if (isTouched(count)) return true
  if (opener.isPreWork && binsToCap(count).length && isQuantity(count.salesFloorQty)) return true
  return canUpdate(count, opener) && !isStillPending(count, opener)
}

/** Whether an earlier count is pending that still fits what is in the backroom. */
function isStillPending(count: Count, { countsBackroom }: CountOpener) {
  const { pending, onHand } = count
  if (pending.salesFloorQty === undefined) return false
  if (countsBackroom) return pending.backroomQty !== undefined
  return inBackroom(count) === Number(pending.backroomQty || onHand.backroom)
}

/** Whether the associate has changed a quantity. */
export const isTouched = (count: Count) => !isSameCount(count, count.pending) && !isAsBefore(count)

/**
 * Whether the quantity is still the one that was approved before. It is only sent again if the associate taps a button
 * for that, because some pieces may have been sold since.
 */
const isAsBefore = (count: Count) =>
  count.former !== undefined &&
  !count.progress &&
  isSameCount(count, { ...count.pending, salesFloorQty: count.former })

/** Whether there is a quantity that the next item must not replace, and that a club submits on leaving. */
export const isEntered = (count: Count) => isTouched(count) || count.pending.salesFloorQty !== undefined

/** Whether a count was sent that the store may not have recorded. Entering another quantity doesn't change that. */
export const isOpen = ({ progress }: Count) => progress?.step === 'open'

/** Whether the store has recorded the quantities on the screen. */
export const isCountSent = (count: Count) => hasCome(count, 'sent')

/** Whether nothing is left to do for the quantities on the screen. */
export const isDone = (count: Count) =>
  (isCountSent(count) || hasCome(count, 'leftOut')) && !hasNewShelfCap(count)

const hasCome = (count: Count, step: 'sent' | 'leftOut') =>
  count.progress?.step === step && isSameCount(count, count.progress)

export const hasNewShelfCap = ({ shelfCap: { entered, known } }: Count) => !isSame(entered, known)

const isSameCount = (one: CountedQuantities, other: CountedQuantities) =>
  isSame(one.salesFloorQty, other.salesFloorQty) && isSame(one.backroomQty, other.backroomQty)
