import { appScope } from '@/ORU_Mobile/core/app-scope'
import { AUTO_APPROVE, type CountExceptionRequest } from '../services/activity.service'
import { binsToCap, inBackroom, isQuantity, type Count } from './count'
import type { CountOpener } from './count-opener'
import { sum } from './item-on-screen'

const isClub = () => appScope.isKorvoOrTallis === 'Tallis'
export const isHomeClub = () => isClub() && !appScope.international
export const isHomeStore = () => !isClub() && !appScope.international

/** Clubs of the home market hand a count in by leaving the screen, all others by a button. */
export function canUpdate(count: Count, { countsByItem, countsBackroom, isPreWork }: CountOpener) {
  if (isClub() || !count.locations) return appScope.international
  const isCapped = !binsToCap(count).length || (appScope.international && !countsByItem)
  const isCounted = isQuantity(count.salesFloorQty) && (!countsBackroom || isQuantity(count.backroomQty))
  return isCapped && (isCounted || isPreWork)
}

/** "onHand" counts all that the store has of an item, the others one side of it. */
export type CountKind = 'onHand' | 'salesFloor' | 'backroom'

/** What there is to hand in, if anything. */
export function kindOfCount(count: Count, opener: CountOpener, isSaving: boolean): CountKind | undefined {
  if (!isHomeStore()) {
    if (opener.countsUnchanged || !isSameQuantity(count.salesFloorQty, count.pending.salesFloorQty))
      return 'salesFloor'
    return opener.countsBackroom ? 'backroom' : undefined
  }
  const isCapped = !binsToCap(count).length
  if (isSaving || (opener.isPreWork && isCapped)) return 'onHand'
  const isNews =
    opener.countsUnchanged ||
    opener.countsBackroom ||
    count.pending.salesFloorQty !== undefined ||
    sum(count.salesFloorQty!, inBackroom(count)) !== count.onHand.total
  return count.locations && isCapped && isNews ? 'onHand' : undefined
}

/** The key of what is said when a quantity is missing. A count that is kept for later needs one side only. */
export function whatLacks(count: Count, { countsBackroom }: CountOpener, isSaving: boolean) {
  const hasBackroom = isQuantity(count.backroomQty)
  if (!isQuantity(count.salesFloorQty) && !(isSaving && countsBackroom && hasBackroom))
    return 'errEnterValidSalesFlrQty'
  if (countsBackroom && !isSaving && !hasBackroom) return 'errEnterValidBackroomQty'
}

/** Why an item that is set to zero may be in the store nevertheless. */
export function doubtOf(count: Count) {
  if (count.indicators.isOnFeature === 'true') return 'FEATURE'
  const { hoursSinceDelivery = 0 } = count
  if (!inBackroom(count) && hoursSinceDelivery > 0 && hoursSinceDelivery < 6) return 'RECENTDELIVERY'
}

/** The rule that may take a count at once is named where the store counts by item. */
export const requestOf = (
  { info, salesFloorQty, backroomQty }: Count,
  { params, isFromPriceChanges, countsByItem, countsBackroom }: CountOpener,
  isSaving: boolean,
): Omit<CountExceptionRequest, 'user'> => ({
  itemNbr: info.itemNbr,
  salesFloorQty,
  ...(countsBackroom && { backroomQty }),
  ...(isFromPriceChanges && { applicationName: params.applicationName }),
  ...(countsByItem && { createOnlySFCountRecord: isSaving, configName: AUTO_APPROVE }),
})

/** Whether the associate would lose something by leaving. */
export function hasUnsentChange(count: Count, opener: CountOpener): boolean {
  if (count.isUnconfirmed) return true
  if (opener.isPreWork && binsToCap(count).length && isQuantity(count.salesFloorQty)) return true
  return canUpdate(count, opener) && !isAsItWas(count, opener)
}

/** The store has answered: there is nothing left to do for this count. */
export const isOver = (count: Count) => isSent(count) || !!count.isRefused

const isSent = ({ sent, salesFloorQty, backroomQty }: Count) =>
  !!sent && sent.salesFloorQty === salesFloorQty && sent.backroomQty === backroomQty

function isAsItWas(count: Count, { countsBackroom }: CountOpener) {
  const { pending, onHand } = count
  const isBackroomSame = countsBackroom
    ? isSameQuantity(count.backroomQty, pending.backroomQty)
    : inBackroom(count) === Number(pending.backroomQty || onHand.backroom)
  return isSameQuantity(count.salesFloorQty, pending.salesFloorQty) && isBackroomSame
}

/** Where there was none before, every quantity is another one. */
export const isSameQuantity = (entered: unknown, former: unknown) =>
  former !== undefined && Number(entered) === Number(former)
