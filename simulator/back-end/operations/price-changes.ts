/*
 * Tells whether an item may be repriced in the store, and which price changes block it, are under
 * way or wait for it. Both operations only read.
 */
import { itemOf } from '../known.ts'
import { storeOperation } from '../operation.ts'
import { pricing } from '../pricing-operation.ts'

export const operations = [
  storeOperation({
    ...pricing('checkItemIsPermittedForSIPC'),
    request: 'checkItemIsPermittedForSIPC(coreInput item(itemNbr upcNbr) priceChangeType)',
    answer({ item, priceChangeType }, store) {
      const { noClearance, noTemporaryPrice } = itemOf(store, item.itemNbr).priceChange ?? {}
      // Every type other than SI_CLEARANCE is judged as a temporary price. Without a recorded
      // objection the reason stays undefined.
      return { rejectedReason: priceChangeType === 'SI_CLEARANCE' ? noClearance : noTemporaryPrice }
    },
  }),

  storeOperation({
    ...pricing('getItemInStorePricingStatus'),
    request: 'getItemInStorePricingStatus(input item(itemNbr upcNbr))',
    answer({ item }, store) {
      const { upc, priceChange = {} } = itemOf(store, item.itemNbr)
      const { blocked, blockedByHomeOffice, underWay, pending = [] } = priceChange
      // Two sources are joined. Event types listed on the item get their place as id, counted from
      // '1', while the store's own changes for this UPC keep theirs.
      const waiting = [
        ...pending.map((eventType, place) => ({ eventType, priceChangeId: String(place + 1) })),
        ...store.pendingPriceChanges
          .filter((change) => change.upc === upc && change.ofStore)
          .map(({ id, workType }) => ({
            eventType: workType === 'AE' ? '5000' : '2030',
            priceChangeId: id,
          })),
      ]
      // Missing states are reported as 'N/A', but an empty waiting list is left out altogether.
      return {
        PCBlockedStatus: {
          SIPCBlockedStatus: blocked ?? 'N/A',
          HOPCBlockedStatus: blockedByHomeOffice ?? 'N/A',
        },
        itemPricingStatus: { SIPCStatus: underWay ?? { description: 'N/A' } },
        homeOfficeBasePriceAligned: true,
        pendingSIPCItemList: waiting.length ? { pendingSIPCItemDetails: waiting } : undefined,
      }
    },
  }),
]
