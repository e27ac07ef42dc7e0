import type { ProductOffering } from '@/back-end/adapters/product-offering'
import { PriceChangesServicePublic } from '@/back-end/operations/price-changes'
import { wasUnanswered } from '@/back-end/service-error'
import { hasFeature } from '@/core/app-config'
import { round10 } from '@/core/formats/helpers'
import { user } from '@/core/user'
import type { CreatedPriceChange } from '@/shared/price-changes/price-change-count'
import { isGiven } from '@/shared/price-changes/price-change-permission'
import type { PricedItem } from '../adapters/priced-item'
import { toldOfPrices } from '../telling'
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
  /** Answers what waits then to be activated. */
  async createPriceChange(
    item: PricedItem,
    kind: StoreKind,
    change: { newPrice: number; endDate?: string },
  ): Promise<CreatedPriceChange> {
    const { getStuckSipcPriceChangeIds, deletePriceChange } = PriceChangesStoreInitiatedBusinessService
    const { itemNumber, upc } = item
    const newSellPrice = round10(change.newPrice, -2).toFixed(2)
    const olderIds = await getStuckSipcPriceChangeIds(item)
    try {
      const priceChangeIds = await toldOfPrices(
        PriceChangesStoreInitiatedWebService.createPriceChange,
        { itemNumber, upc, ...kind, newSellPrice, endDate: change.endDate },
        { ...ofApp, sipcType: kind.priceChangeType, upc },
      )
      return { priceChangeIds, olderIds }
    } catch (failure) {
      // It may wait there all the same, and nobody would know of it.
      if (wasUnanswered(failure)) {
        const ids = await getStuckSipcPriceChangeIds(item, olderIds).catch(() => [])
        if (ids.length) await deletePriceChange(item, kind, ids).catch(() => {})
      }
      throw failure
    }
  },

  deletePriceChange: (
    { itemNumber, upc }: PricedItem,
    { priceChangeType, pricingEventNumber }: StoreKind,
    priceChangeIds: readonly string[],
  ) =>
    toldOfPrices(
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
      ? toldOfPrices(
          PriceChangesStoreInitiatedWebService.checkTPAForMgrApproval,
          { itemNumber, upc },
          { itemNumber },
        )
      : toldOfPrices(
          PriceChangesStoreInitiatedWebService.getSIClearanceRulesStatus,
          { priceChangeId },
          { itemNumber },
        ),

  /** What waited before belongs to somebody else. */
  async getStuckSipcPriceChangeIds(item: PricedItem, olderIds: readonly string[] = []): Promise<string[]> {
    const { pendingSIPCItemList } = await getPricingStatus(item)
    const ids = (pendingSIPCItemList?.pendingSIPCItemDetails ?? []).flatMap(
      ({ priceChangeId }) => priceChangeId ?? [],
    )
    return ids.filter((id) => !olderIds.includes(id))
  },

  /** What the store has set by itself, and has not ended. */
  async getPricesUnderWay(item: PricedItem): Promise<string[]> {
    const { itemPricingStatus } = await getPricingStatus(item)
    return [itemPricingStatus.SIPCStatus.description].filter(isGiven)
  },

  keepOnStoreInitiatedClearance: ({ itemNumber }: PricedItem) =>
    toldOfPrices(PriceChangesStoreInitiatedWebService.keepOnStoreInitiatedClearance, { itemNumber }, ofApp),

  /** In stores that watch for clearance, the plan of markdowns shows for what the store will not get again. */
  getShowMarkdownCard: ({ replenishment }: ProductOffering) =>
    hasFeature('@UA-CLEARANCE-ALERT') && /EOS|EOL/i.test(replenishment.replenishmentCarryOption),
}

const getPricingStatus = ({ itemNumber, upc }: PricedItem) =>
  PriceChangesServicePublic.getItemInStorePricingStatus({
    user: user.getUser(),
    itemNumber,
    upc,
    forApp: true,
  })
