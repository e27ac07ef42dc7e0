import { failedWith, wasCancelled, wasUnanswered } from '@/back-end/service-error'
import { broadcast } from '@/core/events'
import { $oruLoading } from '@/core/overlays/loading'
import { text, type TextKey } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import type { PendingPriceChange } from '@/shared/price-changes/price-change-count'
import type { PricedItem } from '../../services/adapters/priced-item'
import { checkPendingPriceChangeCount } from '../../services/business-services/activation-heartbeat'
import { PriceChangesActivitiesBusinessService } from '../../services/business-services/price-changes-activities.business-service'
import {
  PriceChangesStoreInitiatedBusinessService,
  storeKinds,
  type StoreKind,
} from '../../services/business-services/price-changes-store-initiated.business-service'
import { tellFailure } from '../../services/telling'
import { NOT_PRINTED } from '../../services/web-services/price-changes-activities.web-service'

/** How a price becomes active, and what the associate is told meanwhile and then. */
export interface Activation {
  /** By which the back end tells a clearance, a temporary price and the way back from either. */
  workType: 'SC' | 'CRTB' | 'AE' | 'ME'
  needsNoLabel?: boolean
  waitsFor: TextKey
  done: TextKey
  failed?: TextKey
}

/** "followed": the activation itself gave no answer. "unknown": nobody can tell, and support has to be called. */
type Outcome = 'activated' | 'followed' | 'unprinted' | 'failed' | 'unknown'

interface Change {
  item: PricedItem
  kind: StoreKind
  activation: Activation
  pending?: PendingPriceChange
}

const MOST_ATTEMPTS = 3

/** Makes a price active. Why that failed is told. */
export async function bringAbout(change: Change): Promise<Outcome> {
  const outcome = await activate(change)
  if (outcome === 'failed') tellFailure(change.activation.failed ?? 'failedToActivatePriceChange')
  else if (outcome === 'unknown') tellFailure('unknownActivationError', 10_000)
  else broadcast('storePriceChangeActivated', change.item.upc)
  return outcome
}

/** An activation without an answer is followed, and tried again where it stands still, unless it was given up. */
async function activate({ item, kind, activation, pending }: Change): Promise<Outcome> {
  for (let attempt = 0; attempt < MOST_ATTEMPTS; attempt++) {
    const outcome = await ask({ item, kind, activation, pending })
    const isAnswered = outcome !== 'unanswered' && outcome !== 'cancelled'
    // A second attempt is also refused because the first one has come through since.
    if (isAnswered && !(attempt && outcome === 'failed')) return outcome
    const end = outcome === 'failed' ? outcome : await checkPendingPriceChangeCount(item.itemNumber)
    // The progress is that of price changes, and a way back may have none of its own.
    if (end === 'completed' && pending) return 'followed'
    const stuck = await stillPending(item, pending)
    if (stuck?.length === 0) return 'followed'
    if (!stuck || end === 'failed' || outcome === 'cancelled') return 'failed'
    if (pending && kind.priceChangeType === storeKinds.clearance.priceChangeType)
      pending.priceChangeIds = stuck
  }
  return 'failed'
}

async function ask({
  item,
  kind,
  activation,
  pending,
}: Change): Promise<Outcome | 'unanswered' | 'cancelled'> {
  const { workType, needsNoLabel, waitsFor } = activation
  const call = PriceChangesActivitiesBusinessService.activateException({
    ...item,
    workType,
    needsNoLabel,
    sipcType: kind.priceChangeType,
    priceChangeId: pending?.priceChangeIds[0] ?? '',
  })
  try {
    await $oruLoading.during(call, { title: () => text(waitsFor) })
    return 'activated'
  } catch (failure) {
    if (wasCancelled(failure)) return 'cancelled'
    if (wasUnanswered(failure)) return 'unanswered'
    if (failedWith(failure, NOT_PRINTED)) return 'unprinted'
    return failedWith(failure, 500) || failedWith(failure, 412) ? 'failed' : 'unknown'
  }
}

/** The ids of what is not active yet, or the price that has not ended. Nothing when nobody can tell. */
function stillPending(item: PricedItem, pending?: PendingPriceChange) {
  const { getStuckSipcPriceChangeIds, getPricesUnderWay } = PriceChangesStoreInitiatedBusinessService
  const asked = pending ? getStuckSipcPriceChangeIds(item, pending.olderIds) : getPricesUnderWay(item)
  return answerTo(asked, () => {}, { canCancel: false })
}
