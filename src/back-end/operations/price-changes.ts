import { list } from '../adapters/base'
import { callStore, input, type ForChange, type WrapperOptions } from '../operation'
import { pricing } from '../pricing-operation'

interface ItemOptions extends WrapperOptions {
  itemNumber: string
  upc: string | number
}

interface Permission {
  /** The key of the text that says why not. Undefined if the price change is permitted. */
  rejectedReason?: string
}

/** One permission for each kind of price change that a store may make by itself. */
export interface SipcPermission {
  checkItemIsPermittedForStoreClearance: Permission
  checkItemIsPermittedForTpa: Permission
}

/** The price changes of an item in this store. "N/A" means none. */
export interface ItemInStorePricingStatus {
  /** Why the price can't be changed, as keys of texts. */
  PCBlockedStatus: { SIPCBlockedStatus: string; HOPCBlockedStatus: string }
  /** The store's own price change that is in effect. */
  itemPricingStatus: { SIPCStatus: { description: string; startDate?: string; endDate?: string } }
  homeOfficeBasePriceAligned?: string
  /** The event type "5000" is a price change that waits for a manager. */
  pendingSIPCItemList?: { pendingSIPCItemDetails: { eventType: string; priceChangeId?: string }[] }
}

/** Asks whether a store may change the price of an item. Every device calls the store's server. */
export const PriceChangesServicePublic = {
  async checkItemIsPermittedForSIPC(options: ItemOptions): Promise<SipcPermission> {
    const [checkItemIsPermittedForStoreClearance, checkItemIsPermittedForTpa] = await Promise.all([
      checkPermission('SI_CLEARANCE', options),
      checkPermission('SI_TEMPPRICE', options),
    ])
    return { checkItemIsPermittedForStoreClearance, checkItemIsPermittedForTpa }
  },

  getItemInStorePricingStatus({ user, forApp, ...item }: ItemOptions & ForChange) {
    return callStore({
      ...wire('getItemInStorePricingStatus'),
      user,
      forApp,
      fields: { getItemInStorePricingStatus: { input: input(user), item: numbersOf(item) } },
      adapter({ pendingSIPCItemList: pending, ...status }): ItemInStorePricingStatus {
        // A missing status means that the state is unknown, not that no price change is pending.
        if (!status.PCBlockedStatus || !status.itemPricingStatus?.SIPCStatus)
          throw new Error('the reply lacks a status')
        return {
          ...status,
          ...(pending && {
            pendingSIPCItemList: { pendingSIPCItemDetails: list(pending.pendingSIPCItemDetails) },
          }),
        }
      },
    })
  },
}

const checkPermission = (priceChangeType: string, { user, ...item }: ItemOptions) =>
  callStore<Permission>({
    ...wire('checkItemIsPermittedForSIPC'),
    user,
    fields: {
      checkItemIsPermittedForSIPC: { coreInput: input(user), item: numbersOf(item), priceChangeType },
    },
  })

const wire = (operation: string) => ({ ...pricing(operation), reads: `${operation}Response` }) as const

const numbersOf = ({ itemNumber, upc }: Omit<ItemOptions, 'user'>) => ({ itemNbr: itemNumber, upcNbr: upc })
