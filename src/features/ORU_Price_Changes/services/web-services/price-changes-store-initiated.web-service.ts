/*
 * Creates and deletes price changes of a store, keeps an item on clearance, and asks for the
 * limits and rules that apply. Each request starts from the same pricing settings with another
 * account, adds the user, and gives its fields the names that the back end uses. The three that
 * alter something are marked as changes; the three that only ask name the response they read and
 * pass it to an adapter.
 */
import { callStore, input, type WrapperOptions } from '@/back-end/operation'
import { pricing } from '@/back-end/pricing-operation'
import { PriceChangesStoreInitiatedAdapter } from '../adapters/price-changes-store-initiated-adapter.service'

interface ItemOptions extends WrapperOptions {
  /** This is "?" if only the UPC is known. */
  itemNumber: string
  upc: string | number
}

/** The requests for price changes that a store starts itself. */
export const PriceChangesStoreInitiatedWebService = {
  // Collects everything beyond the user and the item numbers in "change", then names each field
  // itself, so an extra property from the caller isn't sent. Without an end date the request
  // carries "?"; an empty string would go out as it is, because ?? replaces only null and
  // undefined.
  createPriceChange: ({
    user,
    itemNumber,
    upc,
    ...change
  }: ItemOptions & {
    newSellPrice: string
    pricingEventNumber: number
    priceChangeType: string
    /** "MM-DD-YYYY" */
    endDate?: string
  }): Promise<string[]> =>
    callStore({
      ...byStore('createPriceChange'),
      user,
      fields: {
        createPriceChange: {
          coreInput: input(user),
          item: { itemNbr: itemNumber, upcNbr: upc },
          newSellPrice: change.newSellPrice,
          pricingEventNumber: change.pricingEventNumber,
          syncCrossReference: true,
          priceChangeType: change.priceChangeType,
          pc_end_date: change.endDate ?? '?',
        },
      },
      changes: true,
      adapter: PriceChangesStoreInitiatedAdapter.adaptCreatePriceChange,
    }),

  // All ids go into one list, so a single request can delete several price changes of the same
  // item and event.
  deletePriceChange: ({
    user,
    itemNumber,
    priceChangeIds,
    pricingEventNumber,
  }: WrapperOptions & {
    itemNumber: string
    priceChangeIds: readonly string[]
    pricingEventNumber: number
  }) =>
    callStore({
      ...byStore('deletePriceChange'),
      user,
      qualified: ['priceChangeIDList'],
      fields: {
        deletePriceChange: {
          input: input(user),
          priceChangeIDList: { priceChangeID: priceChangeIds },
          TempPriceItemDetail: { itemNbr: itemNumber, eventNbr: pricingEventNumber, sequenceNbr: '?' },
        },
      },
      changes: true,
    }),

  keepOnStoreInitiatedClearance: ({ user, itemNumber }: WrapperOptions & { itemNumber: string }) =>
    callStore({
      ...byStore('keepOnStoreInitiatedClearance'),
      user,
      fields: { keepOnStoreInitiatedClearance: { coreInput: input(user), itemNbr: itemNumber } },
      changes: true,
    }),

  getSIPCPriceThreshold: ({
    user,
    itemNumber,
    upc,
    priceChangeType,
  }: ItemOptions & { priceChangeType: string }) =>
    callStore({
      ...byStore('getSIPCPriceThreshold'),
      user,
      fields: {
        getSIPCPriceThreshold: {
          coreInput: input(user),
          item: { itemNbr: itemNumber, upcNbr: upc },
          priceChangeType,
        },
      },
      reads: 'getSIPCPriceThresholdResponse',
      adapter: PriceChangesStoreInitiatedAdapter.adaptPriceLimits,
    }),

  /** Whether a manager must approve the price because it is so low. */
  checkTPAForMgrApproval: ({ user, itemNumber, upc }: ItemOptions) =>
    callStore({
      ...byStore('checkTPAForMgrApproval'),
      user,
      fields: {
        checkTPAForMgrApproval: { coreInput: input(user), item: { itemNbr: itemNumber, upcNbr: upc } },
      },
      reads: 'checkTPAForMgrApprovalResponse',
      forApp: true,
      adapter: PriceChangesStoreInitiatedAdapter.adaptManagerApproval,
    }),

  /** Whether an item must be counted before its clearance. */
  getSIClearanceRulesStatus: ({ user, priceChangeId }: WrapperOptions & { priceChangeId: string }) =>
    callStore({
      ...byStore('getSIClearanceRulesStatus'),
      user,
      fields: { getSIClearanceRulesStatus: { input: input(user), priceChangeID: priceChangeId } },
      reads: 'getSIClearanceRulesStatusResponse',
      forApp: true,
      adapter: PriceChangesStoreInitiatedAdapter.adaptClearanceRules,
    }),
}

/**
 * The account comes after the spread, so it wins over an account from pricing(). It may stand
 * below its users because they call it only when a request is made, after the module has loaded.
 */
const byStore = (operation: string) => ({ ...pricing(operation), account: 'inventory' }) as const
