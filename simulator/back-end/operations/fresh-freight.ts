/*
 * Answers the two requests that deal with newly arrived fresh goods. The first finds an item by
 * its bar code and tells how many units fit on the shelf and which bins hold it, without changing
 * the store. The second adds a stocked quantity to the item's on-hand count. Neither needs the
 * other to have been called before.
 */
import { findItem, roomOnShelf } from '../../store/item.ts'
import { Failure, storeOperation } from '../operation.ts'
import { itemOf } from './item-lookup.ts'

/** Dairy, produce, meat, frozen and bakery. */
const FRESH = ['1', '3', '4', '5', '8', '94']

export const operations = [
  storeOperation({
    path: '/mobility/processNewFreight',
    account: 'inventory',
    service: 'processNewFreight',
    request: 'processNewFreight(coreInput transactionID barCode applicationName)',
    gateway: ['ORU', '/processNewFreight'],
    reply: 'processNewFreightResponse',
    /** What the shelf has room for is to be stocked at once. */
    answer({ barCode }, store) {
      const item = findItem(store.items, barCode)
      // The description tells the UPC with which the head office is asked.
      if (!item) throw new Failure(404, barCode)
      if (!FRESH.includes(item.acctDeptNbr)) throw new Failure(405, 'The item is not fresh')
      // Part units are dropped and an overfull shelf counts as full: room for 4.7 gives 4, and
      // room for 0.5 or -3 gives 0. The reply's flag and message both follow from this number, so
      // 4 means STOCK and 0 means BIN.
      const returnQty = Math.max(0, Math.floor(roomOnShelf(item)))
      return {
        binList: store.bins
          .filter(({ items }) => items.some(({ upc }) => upc === item.upc))
          .map(({ aisle, rack, slot }) => ({ aisle, rack, slot })),
        itemInfo: {
          acctDeptNbr: item.acctDeptNbr,
          casePackQty: item.casePackQty,
          itemDescription: item.description,
          itemNbr: item.itemNbr,
          retailPrice: { amount: { value: item.retail } },
          unitOfMeasure: item.uom,
          upc: item.upc.padStart(13, '0'),
        },
        evaluationResult: returnQty > 0,
        returnQty,
        message: returnQty > 0 ? 'STOCK' : 'BIN',
      }
    },
  }),

  storeOperation({
    path: '/mobility/stockNewFreight',
    account: 'inventory',
    service: 'stockNewFreight',
    request: 'stockNewFreight(coreInput item(itemNbr upcNbr) stockQty transactionID)',
    gateway: ['ORU', '/stockNewFreight'],
    reply: 'stockNewFreightResponse',
    answer({ item: { upcNbr }, stockQty }, store) {
      // Written as a negation so that text which is no number is refused too: it becomes NaN, and
      // NaN > 0 is false.
      if (!(Number(stockQty) > 0)) throw new Failure(400, `"${stockQty}" is no quantity`)
      itemOf(store, upcNbr).onHandQty += Number(stockQty)
    },
  }),
]
