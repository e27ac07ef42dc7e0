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
  PriceChangesStoreInitiatedBusinessService,
  storeKinds,
  type StoreKind,
} from '../../services/business-services/price-changes-store-initiated.business-service'
import { tellFailure } from '../../services/telling'

/** How a price becomes active, and what the associate is told meanwhile and then. */
export interface WayToPrice {
  /** By which the back end tells a clearance, a temporary price and the way back from either. */
  workType: 'SC' | 'CRTB' | 'AE' | 'ME'
  needsNoLabel?: boolean
  waitsFor: TextKey
  done: TextKey
  failed?: TextKey
}

/**
 * "followed": the activation itself gave no answer. "unexplained": the back end refused it without a known reason, and
 * support has to be called. "unclear": nobody can tell.
 */
type Outcome = 'active' | 'followed' | 'unprinted' | 'failed' | 'unexplained' | 'unclear'

interface Change {
  item: PricedItem
  kind: StoreKind
  way: WayToPrice
  pending?: PendingPriceChange
  /** Deletes what is pending, and tells whether it is gone. */
  remove?: () => Promise<boolean>
}

const MOST_ATTEMPTS = 3

/** Makes a price active, and tells why that failed. */
export async function bringAbout(change: Change): Promise<Outcome> {
  const { item, way, remove } = change
  const { outcome, failure } = await activate(change)
  // An activation may still reach the store, but finds nothing there any more.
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
 * An activation without an answer is followed, and tried again where it stands still, unless it was given up. What ends a
 * price is sent once: a late one would end the next price, too.
 */
async function activate(change: Change): Promise<{ outcome: Outcome; failure?: ServiceError }> {
  const { item, kind, pending } = change
  for (let attempt = 0; attempt < MOST_ATTEMPTS; attempt++) {
    const { end, isGivenUp, failure } = await ask(change)
    if (end === 'active' || end === 'unprinted') return { outcome: end }
    const isRefused = end === 'refused'
    if (isRefused && !isExplained(failure)) return { outcome: 'unexplained' }
    // What was asked for before may be refused because it has come through since.
    if (isRefused && !attempt) return { outcome: 'failed', failure }
    const isOver = isRefused || isGivenUp
    const progress = isOver ? 'failed' : await checkPendingPriceChangeCount(item.itemNumber)
    // The progress is that of price changes, and a way back may have none of its own.
    if (progress === 'completed' && pending) return { outcome: 'followed' }
    const stuck = await stillPending(item, pending)
    if (stuck && !stuck.length) return { outcome: 'followed' }
    if (!stuck || !pending || progress === 'failed') break
    if (kind.priceChangeType === storeKinds.clearance.priceChangeType) pending.priceChangeIds = stuck
  }
  return { outcome: 'unclear' }
}

/** It has failed, or only a part of it came about. An answer without a code says no more than that. */
const isExplained = ({ errorCode }: ServiceError = {}) =>
  errorCode === undefined || ['-1', '500', '412', 'NOT_MADE'].includes(String(errorCode))

function ask({ item, kind, way, pending }: Change): Promise<Activation> {
  const { workType, needsNoLabel, waitsFor } = way
  const call = PriceChangesActivitiesBusinessService.activateException({
    ...item,
    workType,
    needsNoLabel,
    sipcType: kind.priceChangeType,
    priceChangeId: pending?.priceChangeIds[0] ?? '',
  })
  return $oruLoading.during(call, { title: () => text(waitsFor), isChange: true })
}

/** The ids of what is not active yet, or the price that has not ended. Nothing when nobody can tell. */
function stillPending(item: PricedItem, pending?: PendingPriceChange) {
  const { getStuckSipcPriceChangeIds, getPricesUnderWay } = PriceChangesStoreInitiatedBusinessService
  const asked = pending ? getStuckSipcPriceChangeIds(item, pending.olderIds) : getPricesUnderWay(item)
  return answerTo(asked, () => {}, { canCancel: false })
}
