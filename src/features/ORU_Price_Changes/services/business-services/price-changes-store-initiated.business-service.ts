import type { ProductOffering } from '@/back-end/adapters/product-offering'
import type { Change } from '@/back-end/changes-in-doubt'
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
import { createdHere } from './created-here'
import { pricesInDoubt } from './prices-in-doubt'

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

type NumberedItem = Pick<PricedItem, 'itemNumber' | 'upc'>

const ofApp = { application_name: 'ORU' }

/** Price changes of the store's own, by their items. Those that came about wait to be activated. */
const creations = pricesInDoubt<Change & { item: PricedItem; olderIds: readonly string[] }>({
  name: 'storePriceChanges',
  isMade: async ({ item, olderIds }) =>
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
   * Comes before a new price change: what is left of former ones of this device, and is to be deleted. All else that
   * waits for the item is somebody else's.
   */
  async findLeft(item: PricedItem, former?: CreatedPriceChange): Promise<CreatedPriceChange> {
    const unheard = await creations.untilSettled(item.itemNumber)
    const waiting = await PriceChangesStoreInitiatedBusinessService.getStuckSipcPriceChangeIds(item)
    if (waiting.some((id) => unexplained().includes(id))) throw stillWaits
    // Of a creation without an answer nobody knows the ids, only those that were there before.
    const unnamed = former && !former.priceChangeIds.length ? [...unheard, former] : unheard
    const named = [...createdHere.of(item), ...(former?.priceChangeIds ?? [])]
    const isOurs = (id: string) =>
      named.includes(id) || unnamed.some(({ olderIds }) => !olderIds.includes(id))
    return { priceChangeIds: waiting.filter(isOurs), olderIds: waiting.filter((id) => !isOurs(id)) }
  },

  /** Answers what waits then to be activated: without its ids where the store doesn't tell them. */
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
    const sent = { about: itemNumber, name: item.description, item, olderIds }
    const { getStuckSipcPriceChangeIds } = PriceChangesStoreInitiatedBusinessService
    const priceChangeIds =
      (await creations.make(sent, create)) ??
      (await getStuckSipcPriceChangeIds(item, olderIds).catch(() => []))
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
  async getPricesUnderWay(item: NumberedItem): Promise<string[]> {
    const { itemPricingStatus } = await getPricingStatus(item)
    return [itemPricingStatus.SIPCStatus.description].filter(isGiven)
  },

  /** Until when the store's own price counts. Nothing where none is under way. */
  async getEndOfPrice(item: NumberedItem): Promise<string | undefined> {
    const { description, endDate = '' } = (await getPricingStatus(item)).itemPricingStatus.SIPCStatus
    return isGiven(description) ? endDate : undefined
  },

  keepOnStoreInitiatedClearance: ({ itemNumber }: PricedItem) =>
    toldOfPrices(PriceChangesStoreInitiatedWebService.keepOnStoreInitiatedClearance, { itemNumber }, ofApp),

  /** In stores that watch for clearance, the plan of markdowns shows for what the store will not get again. */
  getShowMarkdownCard: ({ replenishment }: ProductOffering) =>
    hasFeature('@UA-CLEARANCE-ALERT') && /EOS|EOL/i.test(replenishment.replenishmentCarryOption),
}

const getPricingStatus = ({ itemNumber, upc }: NumberedItem) =>
  PriceChangesServicePublic.getItemInStorePricingStatus({
    user: user.getUser(),
    itemNumber,
    upc,
    forApp: true,
  })
