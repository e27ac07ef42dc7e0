import type { ProductOffering } from '@/back-end/adapters/product-offering'
import type { Change } from '@/back-end/changes-in-doubt'
import { PriceChangesServicePublic } from '@/back-end/operations/price-changes'
import { appCache } from '@/core/app-cache'
import { hasFeature } from '@/core/app-config'
import { round10 } from '@/core/formats/helpers'
import { textOrWords } from '@/core/text'
import { user } from '@/core/user'
import type { CreatedPriceChange } from '@/shared/price-changes/price-change-count'
import { isGiven } from '@/shared/price-changes/price-change-permission'
import type { PricedItem } from '../adapters/priced-item'
import { toldOfPrices } from '../telling'
import { PriceChangesStoreInitiatedWebService } from '../web-services/price-changes-store-initiated.web-service'
import { createdHere } from './created-here'
import { pricesInDoubt } from './prices-in-doubt'

/** The two kinds of price change that a store can start itself. */
export const storeKinds = {
  clearance: { priceChangeType: 'SI_CLEARANCE', pricingEventNumber: 2030 },
  temporary: { priceChangeType: 'SI_TEMPPRICE', pricingEventNumber: 5000 },
} as const

export interface StoreKind {
  priceChangeType: string
  pricingEventNumber: number
}

/** The name of such a price change. Its labels are chosen under this name. */
export const nameOf = ({ priceChangeType }: StoreKind) => textOrWords(priceChangeType)

export interface NewPrice {
  newPrice: number
  /** "MM-DD-YYYY" */
  endDate?: string
}

type NumberedItem = Pick<PricedItem, 'itemNumber' | 'upc'>

const ofApp = { application_name: 'ORU' }

/**
 * The requests that create price changes by the store, by item. A created price change is pending until it is
 * activated.
 */
const creations = pricesInDoubt<Change & { item: PricedItem; olderIds: readonly string[] }>({
  name: 'storePriceChanges',
  isMade: async ({ item, olderIds }) =>
    (await PriceChangesStoreInitiatedBusinessService.getStuckSipcPriceChangeIds(item, olderIds)).length > 0,
})

/**
 * The ids of price changes that the back end refuses to activate for an unknown reason. Support takes care of them.
 */
const UNEXPLAINED = 'unexplainedPriceChanges'
const unexplained = () => appCache().get<readonly string[]>(UNEXPLAINED) ?? []
export const leaveUnexplained = (ids: readonly string[] = []) =>
  appCache().add(UNEXPLAINED, [...unexplained(), ...ids])

/** While such a price change is pending for an item, no other one is created. */
export const stillWaits = { errorCode: 'STILL_WAITS', errorDesc: 'A former price change waits' }

export const PriceChangesStoreInitiatedBusinessService = {
  /**
   * Called before a new price change. Finds the earlier ones of this device, which must be deleted. All others
   * (`olderIds`) belong to somebody else.
   */
  async findLeft(item: PricedItem, former?: CreatedPriceChange): Promise<CreatedPriceChange> {
    const unheard = await creations.untilSettled(item.itemNumber)
    const waiting = await PriceChangesStoreInitiatedBusinessService.getStuckSipcPriceChangeIds(item)
    if (waiting.some((id) => unexplained().includes(id))) throw stillWaits
    // If the reply to a creation was lost, its ids are unknown. Only the ids that existed before are known.
    const unnamed = former && !former.priceChangeIds.length ? [...unheard, former] : unheard
    const named = [...createdHere.of(item), ...(former?.priceChangeIds ?? [])]
    const isOurs = (id: string) =>
      named.includes(id) || unnamed.some(({ olderIds }) => !olderIds.includes(id))
    return { priceChangeIds: waiting.filter(isOurs), olderIds: waiting.filter((id) => !isOurs(id)) }
  },

  /** Creates a price change, and returns its ids. They are missing if the store doesn't send them. */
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
    const ids = await creations.make(sent, create)
    const priceChangeIds = ids?.length
      ? ids
      : await getStuckSipcPriceChangeIds(item, olderIds).catch(() => [])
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

  /**
   * The rule that keeps a price change from being activated: the cost for a temporary price, a count for a clearance.
   */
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

  /** The pending ids, without those that existed before. Those belong to somebody else. */
  async getStuckSipcPriceChangeIds(item: PricedItem, olderIds: readonly string[] = []): Promise<string[]> {
    const { pendingSIPCItemList } = await getPricingStatus(item)
    const ids = (pendingSIPCItemList?.pendingSIPCItemDetails ?? []).flatMap(
      ({ priceChangeId }) => priceChangeId ?? [],
    )
    return ids.filter((id) => !olderIds.includes(id))
  },

  /** The price that the store has set itself and that has not ended. */
  async getPricesUnderWay(item: NumberedItem): Promise<string[]> {
    const { itemPricingStatus } = await getPricingStatus(item)
    return [itemPricingStatus.SIPCStatus.description].filter(isGiven)
  },

  /** The last day of the store's own price. Undefined if there is none. */
  async getEndOfPrice(item: NumberedItem): Promise<string | undefined> {
    const { description, endDate = '' } = (await getPricingStatus(item)).itemPricingStatus.SIPCStatus
    return isGiven(description) ? endDate : undefined
  },

  keepOnStoreInitiatedClearance: ({ itemNumber }: PricedItem) =>
    toldOfPrices(PriceChangesStoreInitiatedWebService.keepOnStoreInitiatedClearance, { itemNumber }, ofApp),

  /** In stores that watch for clearance, items that won't be delivered again show their markdown plan. */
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
