import type { Change } from '@/back-end/changes-in-doubt'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import {
  failedWith,
  hasNamedError,
  orNone,
  wasCancelled,
  wasRefused,
  type ServiceError,
} from '@/back-end/service-error'
import { broadcast } from '@/core/events'
import { $oruLoading } from '@/core/overlays/loading'
import { text } from '@/core/text'
import { user } from '@/core/user'
import {
  readPendingExceptions,
  retailGroupName,
  type PendingExceptionList,
} from '../adapters/pending-exceptions'
import type { SentItemException } from '../adapters/price-changes-activities-adapter.service'
import { readPricedItem, type PricedItem } from '../adapters/priced-item'
import { toldOfPrices } from '../telling'
import {
  NOT_PRINTED,
  PriceChangesActivitiesWebService,
  type PendingExceptionsQuery,
} from '../web-services/price-changes-activities.web-service'
import {
  allWorkTypes,
  countCodes,
  PriceChangesConfigurationService,
} from './price-changes-configuration.business-service'
import { isSticky, NO_LABEL, priceLabel } from './price-changes-label.business-service'
import { PriceChangesStoreInitiatedBusinessService } from './price-changes-store-initiated.business-service'
import { pricesInDoubt } from './prices-in-doubt'
import { printStickyLabels } from './sticky-labels'

/** The data that an activation needs. */
interface PriceChangeToActivate {
  itemNumber: string
  upc: string
  description: string
  /** What the new price is for. This decides on its label. */
  retailGroupDescription: string
  workType: string
  priceChangeId: string
  labelRequired?: string
  /** Whether the label on the shelf is still right. */
  needsNoLabel?: boolean
  /** The kind of price change, if the store itself started it. */
  sipcType?: string
  /** The places on the shelf, such as "0005-0012-0001". */
  places?: readonly string[]
}

/** A scanned item, with the first thing to do for it. */
export interface ItemExceptionDetails extends PriceChangeToActivate, PricedItem {
  places: string[]
  screenActionCode: string
  countReason?: string
}

/** The failure if the back end says why there is nothing to do for an item. */
export interface NothingToDo extends ServiceError {
  /** The key of a text, or the text itself. */
  whyNothing?: string
}

/** The error code if nothing is pending for an item. */
const NOTHING_TO_DO = 400

/** The code for an item that needs no more work. */
export const COMPLETED = 'COMPPC'

/** The outcome of an activation. */
export interface Activation {
  /**
   * "unprinted": the new price is active, but its label was not printed. "unlabelled": the price needs a label, so no
   * request was sent. "gone": a colleague has already activated it. "unclear": the outcome is unknown.
   */
  end: 'active' | 'gone' | 'unprinted' | 'unlabelled' | 'refused' | 'unclear'
  /** Whether the associate cancelled the activation, or the labels after it. */
  isGivenUp?: boolean
  failure?: ServiceError
}

/** Whether customers pay the new price. */
export const isActive = ({ end }: Activation) => end === 'active' || end === 'unprinted'

const labelIsRequired = { errorCode: '-1', errorDesc: 'A compliance label change needs a label' }

export const PriceChangesActivitiesBusinessService = {
  async getPendingExceptions(query: PendingExceptionsQuery): Promise<PendingExceptionList> {
    const sent = await toldOfPrices(PriceChangesActivitiesWebService.getPendingExceptions, query)
    return readPendingExceptions(sent, await PriceChangesConfigurationService.getRetailGroups())
  },

  /** Activates a price, prints its label and returns the outcome. */
  async activateException(item: PriceChangeToActivate): Promise<Activation> {
    const activation = await attempt(item)
    const waitsNoMore = isActive(activation) || activation.end === 'gone'
    broadcast('priceChangesWorked', waitsNoMore ? item : undefined)
    if (activation.end !== 'active' || item.needsNoLabel || !isSticky(item.retailGroupDescription))
      return activation
    try {
      await printStickyLabels(item)
    } catch (failure) {
      return { end: 'active', isGivenUp: wasCancelled(failure) }
    }
    return activation
  },

  /** Finds activations that took effect although their reply was lost. Their labels may be missing. */
  async findActivated(): Promise<PriceChangeToActivate[]> {
    const ofChain = activations.all().filter(({ sipcType }) => !sipcType)
    const found = await Promise.all(ofChain.map(({ about }) => activations.settle(about).catch(() => [])))
    return found.flat()
  },

  /** Finds the first thing to do for a scanned item. Often the app does it next, so this belongs to a change. */
  async getItemExceptionDetails(
    upc: string | number,
    workTypes = PriceChangesConfigurationService.locationWorkTypes.allExceptions(),
  ): Promise<ItemExceptionDetails> {
    const offering = await $oruLoading.during(
      ItemLookupServicesPublic.GetProductOffering({ user: user.getUser(), upc }),
      { title: () => text('loadingItemInformation'), isChange: true },
    )
    const item = readPricedItem(offering)
    const { itemNumber } = item
    const details = Promise.all([
      toldOfPrices(
        PriceChangesActivitiesWebService.getItemPriceChangeDetails,
        { itemNumber, workTypes },
        { itemNumber },
      ).catch((failure: ServiceError) => {
        throw failedWith(failure, NOTHING_TO_DO)
          ? ({ ...failure, whyNothing: failure.errorDesc } satisfies NothingToDo)
          : failure
      }),
      PriceChangesConfigurationService.getRetailGroups(),
    ])
    const title = () => text('gettingPriceChangeInfo')
    const [exceptions, retailGroups] = await $oruLoading.during(details, { title, isChange: true })
    const first = mostUrgent(exceptions)
    return {
      ...item,
      places: [],
      retailGroupDescription: retailGroupName(first?.retailGroup, retailGroups),
      screenActionCode: first?.screenActionCode ?? COMPLETED,
      workType: first?.workType ?? '',
      priceChangeId: first?.priceChangeId ?? '',
      labelRequired: first?.labelRequired,
      countReason: first?.countReason,
    }
  },
}

/** Counts come first, then reviews. */
function mostUrgent(exceptions: SentItemException[]) {
  const [count, review, print] = [countCodes, ['JCNT'], ['PRT']].map((codes) =>
    exceptions.find(({ screenActionCode }) => codes.includes(screenActionCode)),
  )
  return count ?? review ?? print
}

async function attempt(item: PriceChangeToActivate): Promise<Activation> {
  try {
    await (isFollowed(item) ? activate(item) : activateOnce(item))
    return { end: 'active' }
  } catch (failure) {
    if (failure === labelIsRequired) return { end: 'unlabelled' }
    if (failedWith(failure, NOT_PRINTED)) return { end: 'unprinted' }
    // Price changes by the store are checked by their own screen.
    if (!item.sipcType && hasNamedError(failure) && (await isOver(item).catch(() => false)))
      return { end: 'gone' }
    const end = wasRefused(failure) ? 'refused' : 'unclear'
    return { end, isGivenUp: wasCancelled(failure), failure: failure as ServiceError }
  }
}

/**
 * Whether the screen that created the price change also checks its activation. It deletes the price change if that
 * fails.
 */
const isFollowed = ({ sipcType, workType }: PriceChangeToActivate) => !!sipcType && workType !== 'ME'

/** The requests that activate prices and labels of the chain, or end prices of the store, from any screen. */
const activations = pricesInDoubt<PriceChangeToActivate & Change>({
  name: 'priceChangeActivations',
  isMade: isOver,
})

/** Whether the price change is no longer pending. */
async function isOver({ itemNumber, upc, workType, priceChangeId, sipcType }: PriceChangeToActivate) {
  const { getPricesUnderWay } = PriceChangesStoreInitiatedBusinessService
  if (sipcType) return !(await getPricesUnderWay({ itemNumber, upc })).length
  const asked = toldOfPrices(PriceChangesActivitiesWebService.getItemPriceChangeDetails, {
    itemNumber,
    workTypes: allWorkTypes(),
    forApp: true,
  })
  const waiting = await orNone(asked, NOTHING_TO_DO)
  return !waiting.some((one) => one.workType === workType && one.priceChangeId === priceChangeId)
}

/** Sends no request if an earlier one has taken effect. */
async function activateOnce(item: PriceChangeToActivate) {
  const about = `${item.itemNumber} ${item.workType} ${item.priceChangeId}`
  if (await hasComeAbout(item, about)) return
  try {
    await activations.make({ ...item, about, name: item.description }, () => activate(item))
  } catch (failure) {
    // The request is also refused if an earlier one has taken effect in the meantime.
    const isNews = wasRefused(failure) && !failedWith(failure, NOT_PRINTED)
    if (!isNews || !(await hasComeAbout(item, about))) throw failure
  }
}

/**
 * Whether an earlier request without a reply has taken effect. If that is unknown, a price change by the chain may be
 * sent again, because it takes effect only once. A request that ends a price of the store must not be: if it came
 * late, it would end the next price, too.
 */
async function hasComeAbout({ sipcType }: PriceChangeToActivate, about: string): Promise<boolean> {
  try {
    return (await (sipcType ? activations.untilSettled(about) : activations.settle(about))).length > 0
  } catch (failure) {
    // Only this check has failed. The outcome of the activation stays unknown.
    if (sipcType || wasCancelled(failure))
      throw { status: -1, aborted: wasCancelled(failure) } satisfies ServiceError
    return false
  }
}

async function activate(item: PriceChangeToActivate) {
  const { itemNumber, priceChangeId, workType, labelRequired, sipcType, retailGroupDescription } = item
  const { code, printer } = priceLabel(retailGroupDescription)
  const labelType = item.needsNoLabel || isSticky(retailGroupDescription) ? NO_LABEL : code
  const label = { itemNumber, labelType, printer }
  const toldOfItem = { itemNumber, itemWorkType: workType }

  if (workType === 'LC') {
    if (labelRequired && labelType === NO_LABEL) throw labelIsRequired
    return toldOfPrices(PriceChangesActivitiesWebService.activateLabelChange, label, toldOfItem)
  }
  const pcAction = priceChangeActions[workType]
  if (pcAction) {
    return toldOfPrices(
      PriceChangesActivitiesWebService.activatePriceChange,
      { ...label, priceChangeId, pcAction },
      { ...toldOfItem, priceChangeId, pcAction },
    )
  }
  const tpaAction = temporaryPriceActions[workType]
  if (tpaAction) {
    return toldOfPrices(
      PriceChangesActivitiesWebService.activateTempPriceChange,
      { ...label, tpaAction },
      { ...toldOfItem, tpaAction, sipcType },
    )
  }
  throw { errorCode: '500', errorDesc: `Nothing activates the work type ${workType}` }
}

const priceChangeActions: Record<string, string> = {
  PC: 'HO_ACTIVATE',
  LPC: 'HO_ACTIVATE',
  DI: 'HO_ACTIVATE',
  SC: 'SIC_ACTIVATE',
  CRTB: 'SIC_RETURNTOBASE',
}

const temporaryPriceActions: Record<string, string> = { ME: 'RETURNTOBASE', AE: 'ACTIVATE' }
