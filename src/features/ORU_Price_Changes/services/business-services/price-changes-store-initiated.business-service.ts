import type { ProductOffering } from '@/back-end/adapters/product-offering'
import { changesInDoubt, type Change } from '@/back-end/former-doubts'
import { PriceChangesServicePublic } from '@/back-end/operations/price-changes'
import { appCache } from '@/core/app-cache'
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

export interface NewPrice {
  newPrice: number
  /** "MM-DD-YYYY" */
  endDate?: string
}

const ofApp = { application_name: 'ORU' }

/** Price changes of the store's own, by their items. Those that came about wait to be activated. */
const creations = changesInDoubt<Change & { item: PricedItem; olderIds: readonly string[] }>({
  name: 'storePriceChanges',
  cameAbout: async ({ item, olderIds }) =>
    (await PriceChangesStoreInitiatedBusinessService.getStuckSipcPriceChangeIds(item, olderIds)).length > 0,
})

/** The back end has not said why it does not activate them. Support sees to them. */
const UNEXPLAINED = 'unexplainedPriceChanges'
const unexplained = () => appCache().get<readonly string[]>(UNEXPLAINED) ?? []
export const leaveUnexplained = (ids: readonly string[] = []) =>
  appCache().add(UNEXPLAINED, [...unexplained(), ...ids])

/** Beside one that nobody can explain, no other is created. */
export const stillWaits = { errorCode: 'STILL_WAITS', errorDesc: 'A former price change waits' }

export const PriceChangesStoreInitiatedBusinessService = {
  /**
   * Comes before a new price change. What is left of former ones of this device is deleted, and what waits then for the
   * item is somebody else's: its ids are answered.
   */
  async makeRoom(item: PricedItem, kind: StoreKind, left: readonly string[] = []): Promise<string[]> {
    const { getStuckSipcPriceChangeIds, deletePriceChange } = PriceChangesStoreInitiatedBusinessService
    const unheard = await creations.settle(item.itemNumber)
    const waiting = await getStuckSipcPriceChangeIds(item)
    const isOurs = (id: string) => left.includes(id) || unheard.some(({ olderIds }) => !olderIds.includes(id))
    if (waiting.some((id) => unexplained().includes(id))) throw stillWaits
    const ours = waiting.filter(isOurs)
    if (ours.length) await deletePriceChange(item, kind, ours)
    return waiting.filter((id) => !ours.includes(id))
  },

  /** Answers what waits then to be activated. */
  async createPriceChange(
    item: PricedItem,
    kind: StoreKind,
    { newPrice, endDate }: NewPrice,
    olderIds: readonly string[],
  ): Promise<CreatedPriceChange> {
    const { itemNumber, upc } = item
    const newSellPrice = round10(newPrice, -2).toFixed(2)
    const create = () =>
      toldOfPrices(
        PriceChangesStoreInitiatedWebService.createPriceChange,
        { itemNumber, upc, ...kind, newSellPrice, endDate },
        { ...ofApp, sipcType: kind.priceChangeType, upc },
      )
    const priceChangeIds =
      (await creations.make({ about: itemNumber, item, olderIds }, create)) ??
      (await PriceChangesStoreInitiatedBusinessService.getStuckSipcPriceChangeIds(item, olderIds))
    return { priceChangeIds, olderIds }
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
