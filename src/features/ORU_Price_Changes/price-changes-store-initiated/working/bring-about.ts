import type { ServiceError } from '@/back-end/service-error'
import { broadcast } from '@/core/events'
import { $oruLoading } from '@/core/overlays/loading'
import { text, type TextKey } from '@/core/text'
import { answerTo, report } from '@/kit/ask-back-end'
import { seenAt, tellUnclear } from '@/kit/changes'
import type { PendingPriceChange } from '@/shared/price-changes/price-change-count'
import type { PricedItem } from '../../services/adapters/priced-item'
import { checkPendingPriceChangeCount } from '../../services/business-services/activation-heartbeat'
import {
  PriceChangesActivitiesBusinessService,
  type Activation,
} from '../../services/business-services/price-changes-activities.business-service'
import {
  nameOf,
  PriceChangesStoreInitiatedBusinessService,
  storeKinds,
  type StoreKind,
} from '../../services/business-services/price-changes-store-initiated.business-service'
import { tellFailure } from '../../services/telling'

/** How a price becomes active, and the messages during and after that. */
export interface WayToPrice {
  /**
   * The back end's code: "SC" starts a clearance and "CRTB" ends it, "AE" starts a temporary price and "ME" ends it.
   */
  workType: 'SC' | 'CRTB' | 'AE' | 'ME'
  needsNoLabel?: boolean
  waitsFor: TextKey
  done: TextKey
  failed?: TextKey
}

/**
 * "followed": the price is active, though the reply to its activation was lost. "unexplained": the back end refused
 * it without a known reason, and the associate must call support. "unclear": the outcome is unknown.
 */
type Outcome = 'active' | 'followed' | 'unprinted' | 'failed' | 'unexplained' | 'unclear'

interface Change {
  item: PricedItem
  kind: StoreKind
  way: WayToPrice
  pending?: PendingPriceChange
  /** Deletes the pending price change. Resolves to true if it is gone. */
  remove?: () => Promise<boolean>
}

const MOST_ATTEMPTS = 3

/** Makes a price active, or tells the associate why that failed. */
export async function bringAbout(change: Change): Promise<Outcome> {
  const { item, way, remove } = change
  const { outcome, failure } = await activate(change)
  // A late activation request does no harm once the price change is deleted.
  const isFailed = outcome === 'failed' || (outcome === 'unclear' && (await remove?.()))
  if (isFailed) {
    report(failure, () => tellFailure(way.failed ?? 'failedToActivatePriceChange'))
    return 'failed'
  }
  if (outcome === 'unexplained') tellUnexplained()
  else {
    if (outcome === 'unclear') tellUnclear(seenAt(item.description, text('itemInfoText')))
    broadcast('storePriceChangeActivated', item.upc)
  }
  return outcome
}

export const tellUnexplained = () => tellFailure('unknownActivationError', 10_000)

/**
 * If an activation gets no reply, checks its progress. If there is none, tries again, unless the associate has
 * cancelled. A request that ends a price is sent only once, because a late one would end the next price, too.
 */
async function activate(change: Change): Promise<{ outcome: Outcome; failure?: ServiceError }> {
  const { item, kind, pending } = change
  for (let attempt = 0; attempt < MOST_ATTEMPTS; attempt++) {
    const { end, isGivenUp, failure } = await ask(change)
    if (end === 'active' || end === 'unprinted') return { outcome: end }
    const isRefused = end === 'refused'
    if (isRefused && !isExplained(failure)) return { outcome: 'unexplained' }
    // A repeated request may be refused because the first one has taken effect in the meantime.
    if (isRefused && !attempt) return { outcome: 'failed', failure }
    const isOver = isRefused || isGivenUp
    const progress = isOver ? 'failed' : await checkPendingPriceChangeCount(item.itemNumber)
    // The progress covers only price changes. Ending a price may happen without one.
    if (progress === 'completed' && pending) return { outcome: 'followed' }
    const stuck = await stillPending(item, pending)
    if (stuck && !stuck.length) return { outcome: 'followed' }
    if (!stuck || !pending || progress === 'failed') break
    if (kind.priceChangeType === storeKinds.clearance.priceChangeType) pending.priceChangeIds = stuck
  }
  return { outcome: 'unclear' }
}

/** Whether the failure has a known cause. A failure without a code counts as one, too. */
const isExplained = ({ errorCode }: ServiceError = {}) =>
  errorCode === undefined || ['-1', '500', '412', 'NOT_MADE'].includes(String(errorCode))

function ask({ item, kind, way, pending }: Change): Promise<Activation> {
  const { workType, needsNoLabel, waitsFor } = way
  const call = PriceChangesActivitiesBusinessService.activateException({
    ...item,
    retailGroupDescription: nameOf(kind),
    workType,
    needsNoLabel,
    sipcType: kind.priceChangeType,
    priceChangeId: pending?.priceChangeIds[0] ?? '',
  })
  return $oruLoading.during(call, { title: () => text(waitsFor), isChange: true })
}

/**
 * Returns the ids that are not active yet, or the price that has not ended. Resolves to undefined if that can't be
 * found out.
 */
function stillPending(item: PricedItem, pending?: PendingPriceChange) {
  const { getStuckSipcPriceChangeIds, getPricesUnderWay } = PriceChangesStoreInitiatedBusinessService
  const asked = pending ? getStuckSipcPriceChangeIds(item, pending.olderIds) : getPricesUnderWay(item)
  return answerTo(asked, () => {}, { canCancel: false })
}
