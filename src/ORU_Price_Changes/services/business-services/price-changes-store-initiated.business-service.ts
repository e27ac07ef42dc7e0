import { round10 } from '@/ORU_Mobile/core/helpers'
import { hasFeature } from '@/ORU_Mobile/landing-page/app-config'
import type { ProductOffering } from '@/ORU_SOAPClient/adapters/product-offering'
import { PriceChangesServicePublic } from '@/ORU_SOAPClient/services/priceChanges.service.public'
import { wasUnanswered } from '@/ORU_SOAPClient/service-error'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import type { PricedItem } from '../adapters/priced-item'
import { told } from '../telling'
import { PriceChangesStoreInitiatedWebService } from '../web-services/price-changes-store-initiated.web-service'

/** The two kinds of price change that a store makes by itself. */
export const storeKinds = {
  clearance: { priceChangeType: 'SI_CLEARANCE', pricingEventNumber: 2030 },
  temporary: { priceChangeType: 'SI_TEMPPRICE', pricingEventNumber: 5000 },
} as const

export interface StoreKind {
  priceChangeType: string
  pricingEventNumber: number
}

const ofApp = { application_name: 'ORU' }

export const PriceChangesStoreInitiatedBusinessService = {
  /** Answers the ids of what waits then to be activated. */
  async createPriceChange(
    item: PricedItem,
    kind: StoreKind,
    change: { newPrice: number; endDate?: string },
  ): Promise<string[]> {
    const { itemNumber, upc } = item
    const newSellPrice = round10(change.newPrice, -2).toFixed(2)
    try {
      return await told(
        PriceChangesStoreInitiatedWebService.createPriceChange,
        { itemNumber, upc, ...kind, newSellPrice, endDate: change.endDate },
        { ...ofApp, sipcType: kind.priceChangeType, upc },
      )
    } catch (failure) {
      // It may wait there all the same, and nobody would know of it.
      if (wasUnanswered(failure)) await deletePending(item, kind).catch(() => {})
      throw failure
    }
  },

  deletePriceChange: (
    { itemNumber, upc }: PricedItem,
    { priceChangeType, pricingEventNumber }: StoreKind,
    priceChangeIds: readonly string[],
  ) =>
    told(
      PriceChangesStoreInitiatedWebService.deletePriceChange,
      { itemNumber, priceChangeIds, pricingEventNumber },
      { ...ofApp, sipcType: priceChangeType, upc },
    ),

  /** What stands between a price change and its activation: for a temporary price its cost, else a count. */
  runPriceChangeThroughRules: (
    { itemNumber, upc }: PricedItem,
    { priceChangeId, isTempPriceAction }: { priceChangeId: string; isTempPriceAction: boolean },
  ) =>
    isTempPriceAction
      ? told(PriceChangesStoreInitiatedWebService.checkTPAForMgrApproval, { itemNumber, upc }, { itemNumber })
      : told(
          PriceChangesStoreInitiatedWebService.getSIClearanceRulesStatus,
          { priceChangeId },
          { itemNumber },
        ),

  async getStuckSipcPriceChangeIds({ itemNumber, upc }: PricedItem): Promise<string[]> {
    const options = { user: user.getUser(), itemNumber, upc, forApp: true } as const
    const { pendingSIPCItemList } = await PriceChangesServicePublic.getItemInStorePricingStatus(options)
    return (pendingSIPCItemList?.pendingSIPCItemDetails ?? []).flatMap(
      ({ priceChangeId }) => priceChangeId ?? [],
    )
  },

  keepOnStoreInitiatedClearance: ({ itemNumber }: PricedItem) =>
    told(PriceChangesStoreInitiatedWebService.keepOnStoreInitiatedClearance, { itemNumber }, ofApp),

  /** In stores that watch for clearance, the plan of markdowns shows for what the store will not get again. */
  getShowMarkdownCard: ({ replenishment }: ProductOffering) =>
    hasFeature('@UA-CLEARANCE-ALERT') && /EOS|EOL/i.test(replenishment.replenishmentCarryOption),
}

async function deletePending(item: PricedItem, kind: StoreKind) {
  const { getStuckSipcPriceChangeIds, deletePriceChange } = PriceChangesStoreInitiatedBusinessService
  const ids = await getStuckSipcPriceChangeIds(item)
  if (ids.length) await deletePriceChange(item, kind, ids)
}
