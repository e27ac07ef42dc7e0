/*
 * Lets a store create, examine and delete its own price changes, which wait in
 * `store.pendingPriceChanges`. Creating one returns an id, by which the deletion and the clearance
 * rules find it again. It also gets an `ofStore` record, by which the check for a manager's
 * approval tells it from other changes. Price limits and that approval both rest on `costOf`.
 */
import type { Item } from '../../store/item.ts'
import type { PendingPriceChange } from '../../store/price-changes.ts'
import { Failure, storeOperation } from '../operation.ts'
import { itemOf } from './item-lookup.ts'
import { pricing } from './price-changes.ts'

const onItem = 'item(itemNbr upcNbr)'
/**
 * The account stands behind the spread so that it replaces the one that `pricing` may bring along.
 */
const byStore = (operation: string) => ({ ...pricing(operation), account: 'inventory' }) as const

/** Price changes that a store makes by itself. */
export const operations = [
  storeOperation({
    ...byStore('getSIPCPriceThreshold'),
    request: `getSIPCPriceThreshold(coreInput ${onItem} priceChangeType)`,
    answer({ item: { upcNbr } }, store) {
      const item = itemOf(store, upcNbr)
      // A `wasPrice` of 20 with a margin of 30 gives "2.00", "20.00" and "14.00".
      return {
        minPrice: (item.wasPrice / 10).toFixed(2),
        maxPrice: item.wasPrice.toFixed(2),
        maxCostPrice: costOf(item).toFixed(2),
      }
    },
  }),

  storeOperation({
    ...byStore('createPriceChange'),
    request: `createPriceChange(coreInput ${onItem} newSellPrice pricingEventNumber syncCrossReference priceChangeType pc_end_date)`,
    answer({ item: { itemNbr }, newSellPrice, priceChangeType, pc_end_date: endDate }, store) {
      // The price needs exactly two decimals and no sign: "5.00" passes, "5" and "-5.00" don't.
      // Both checks stand before the push, so that a refused request adds nothing.
      if (!/^\d+\.\d\d$/.test(newSellPrice)) throw new Failure(400, `${newSellPrice} is no price`)
      if (!/^(\d\d-\d\d-\d{4}|\?)$/.test(endDate)) throw new Failure(400, `${endDate} is no day`)
      const { upc, priceChange } = itemOf(store, itemNbr)
      const isClearance = priceChangeType === 'SI_CLEARANCE'
      // Takes the number after the highest id, and 9001 if there is none above 9000. Existing ids
      // must be numeric, or the result is NaN.
      const id = String(Math.max(9000, ...store.pendingPriceChanges.map((change) => Number(change.id))) + 1)
      // `countFirst` is spread behind `screenActionCode` and can therefore replace it, but for a
      // clearance only. Spreading false or undefined adds nothing. The end date is turned around
      // at its last hyphen, so "12-31-2030" becomes "2030-12-31", while "?" has no hyphen and
      // stays.
      store.pendingPriceChanges.push({
        id,
        upc,
        exception: isClearance ? 'CLEARANCE_PC' : 'MARKDOWN_EXCP',
        workType: isClearance ? 'SC' : 'AE',
        screenActionCode: 'PRT',
        ...(isClearance && priceChange?.countFirst),
        retailGroup: '3',
        newRetail: Number(newSellPrice),
        ofStore: {
          description: isClearance ? 'SI_INITIATEDCLEARANCE' : priceChangeType,
          startDate: new Date().toISOString().slice(0, 10),
          endDate: endDate.replace(/(.*)-(.*)/, '$2-$1'),
        },
      })
      return { PriceChangeIdList: { priceChangeId: id } }
    },
  }),

  storeOperation({
    ...byStore('deletePriceChange'),
    request:
      'deletePriceChange(input priceChangeIDList(priceChangeID*) TempPriceItemDetail(itemNbr eventNbr sequenceNbr))',
    qualified: ['priceChangeIDList'],
    answer({ priceChangeIDList: { priceChangeID } }, store) {
      // The shape marks `priceChangeID` with "*", so it is a list even for a single id.
      const isMeant = ({ id }: PendingPriceChange) => priceChangeID.includes(id)
      // Refuses only if none of the ids is known. Unknown ids beside a known one are passed over.
      if (!store.pendingPriceChanges.some(isMeant)) throw new Failure(404, 'There is no such price change')
      store.pendingPriceChanges = store.pendingPriceChanges.filter((change) => !isMeant(change))
    },
  }),

  storeOperation({
    ...byStore('getSIClearanceRulesStatus'),
    request: 'getSIClearanceRulesStatus(input priceChangeID)',
    answer({ priceChangeID }, store) {
      const change = store.pendingPriceChanges.find(({ id }) => id === priceChangeID)
      if (!change) throw new Failure(404, 'There is no such price change')
      const { screenActionCode, countReason } = change
      return { screenActionCode, countReason, currPendCountRequest: 'NONE' }
    },
  }),

  storeOperation({
    ...byStore('checkTPAForMgrApproval'),
    request: `checkTPAForMgrApproval(coreInput ${onItem})`,
    answer({ item: { itemNbr } }, store) {
      const item = itemOf(store, itemNbr)
      // Other pending changes of the same item don't count here, as they lack `ofStore`.
      const change = store.pendingPriceChanges.find(({ upc, ofStore }) => upc === item.upc && ofStore)
      // At a cost of 14, a new price of 13.99 needs approval and 14.00 doesn't. Without a change
      // of the store the answer is false.
      return { isPCForMgrApproval: !!change && change.newRetail! < costOf(item) }
    },
  }),

  storeOperation({
    ...byStore('keepOnStoreInitiatedClearance'),
    request: 'keepOnStoreInitiatedClearance(coreInput itemNbr)',
    answer({ itemNbr }, store) {
      const { upc, priceChange } = itemOf(store, itemNbr)
      if (priceChange?.underWay?.description !== 'SI_INITIATEDCLEARANCE')
        throw new Failure(404, 'The item is not on clearance')
      // Removes just the pending "JE" changes of this item. The clearance under way stays as it
      // is, and the request also succeeds if nothing was pending.
      const isReview = (change: PendingPriceChange) => change.upc === upc && change.workType === 'JE'
      store.pendingPriceChanges = store.pendingPriceChanges.filter((change) => !isReview(change))
    },
  }),
]

/**
 * The margin is a percentage of the price, not a markup on the cost: 20 with a margin of 30 costs
 * 14.
 */
const costOf = ({ wasPrice, margin }: Item) => wasPrice * (1 - margin / 100)
