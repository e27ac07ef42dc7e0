import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { wasCancelled } from '@/back-end/service-error'
import { broadcast } from '@/core/events'
import { $oruLoading } from '@/core/overlays/loading'
import { text } from '@/core/text'
import { user } from '@/core/user'
import {
  readPendingExceptions,
  retailGroupName,
  type PendingExceptionList,
} from '../adapters/pending-exceptions'
import type { SentException } from '../adapters/price-changes-activities-adapter.service'
import { readPricedItem, type PricedItem } from '../adapters/priced-item'
import { toldOfPrices } from '../telling'
import {
  PriceChangesActivitiesWebService,
  type PendingExceptionsQuery,
} from '../web-services/price-changes-activities.web-service'
import { countCodes, PriceChangesConfigurationService } from './price-changes-configuration.business-service'
import { isSticky, NO_LABEL, priceLabel } from './price-changes-label.business-service'
import { printStickyLabels } from './sticky-labels'

/** What it takes to activate a price change. */
interface PriceChangeToActivate {
  itemNumber: string
  upc: string
  description: string
  workType: string
  priceChangeId: string
  labelRequired?: string
  /** Its shelf label stays right. */
  needsNoLabel?: boolean
  /** The kind of a price change that the store makes by itself. */
  sipcType?: string
}

/** A scanned item, with what is to be done first for it. */
export interface ItemExceptionDetails extends PriceChangeToActivate, PricedItem {
  places: string[]
  retailGroupDescription: string
  screenActionCode: string
  countReason?: string
  isScanCountItem?: string
  /** What was counted for it so far. */
  priceChangeQuantity?: string
  priceChangeStatus?: string
}

/** Nothing is left to be done for an item. */
export const COMPLETED = 'COMPPC'

/** A label that must be replaced cannot go without one. The back end has not been asked. */
export const labelIsRequired = { errorCode: '-1', errorDesc: 'A compliance label change needs a label' }

export const PriceChangesActivitiesBusinessService = {
  async getPendingExceptions(query: PendingExceptionsQuery): Promise<PendingExceptionList> {
    const sent = await toldOfPrices(PriceChangesActivitiesWebService.getPendingExceptions, query)
    return readPendingExceptions(sent, await PriceChangesConfigurationService.getRetailGroups())
  },

  /** Makes a price active, and prints its label. Tells whether the associate gave up labels that were to follow. */
  async activateException(item: PriceChangeToActivate): Promise<{ isGivenUp: boolean }> {
    try {
      await activate(item)
    } finally {
      // It may be active even where that failed.
      broadcast('priceChangesActivated')
    }
    if (item.needsNoLabel || !isSticky()) return { isGivenUp: false }
    try {
      await printStickyLabels(item)
      return { isGivenUp: false }
    } catch (failure) {
      return { isGivenUp: wasCancelled(failure) }
    }
  },

  async getItemExceptionDetails(
    upc: string | number,
    workTypes = PriceChangesConfigurationService.locationWorkTypes.allExceptions(),
  ): Promise<ItemExceptionDetails> {
    const offering = await $oruLoading.during(
      ItemLookupServicesPublic.GetProductOffering({ user: user.getUser(), upc }),
      { title: () => text('loadingItemInformation') },
    )
    const item = readPricedItem(offering)
    const { itemNumber } = item
    const details = Promise.all([
      toldOfPrices(
        PriceChangesActivitiesWebService.getItemPriceChangeDetails,
        { itemNumber, workTypes },
        { itemNumber },
      ),
      PriceChangesConfigurationService.getRetailGroups(),
    ])
    const title = () => text('gettingPriceChangeInfo')
    const [exceptions, retailGroups] = await $oruLoading.during(details, { title })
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
      isScanCountItem: first?.isScanCountItem,
      priceChangeQuantity: first?.priceChangeQuantity,
      priceChangeStatus: first?.priceChangeStatus,
    }
  },
}

/** Counts come first, then reviews. */
function mostUrgent(exceptions: SentException[]) {
  const [count, review, print] = [countCodes, ['JCNT'], ['PRT']].map((codes) =>
    exceptions.find(({ screenActionCode }) => codes.includes(screenActionCode)),
  )
  return count ?? review ?? print
}

async function activate(item: PriceChangeToActivate) {
  const { itemNumber, priceChangeId, workType, labelRequired, sipcType } = item
  const { printer, labelType: chosen } = priceLabel()
  // Without a choice it is 0.
  const labelType = item.needsNoLabel || isSticky() ? NO_LABEL : chosen || '0'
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
