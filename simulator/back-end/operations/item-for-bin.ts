/*
 * Describes an item together with one bin, so that the caller can see what the bin holds of it and
 * whether the item lies in another bin too. It only reads the store.
 */
import { isOf } from '../../store/places.ts'
import { binAt, itemOf } from '../known.ts'
import { storeOperation } from '../operation.ts'

export const operations = [
  storeOperation({
    path: '/mobility/getItemInformationForBin',
    account: 'inventory',
    service: 'GetItemInformationForBin',
    request: 'getItemInformationForBin(input upc bin(SGLN))',
    reply: 'getItemInformationForBinResponse',
    answer({ upc, bin: { SGLN } }, store) {
      const item = itemOf(store, upc)
      // Nothing is found when the bin does not hold the item. That is no error: both quantities
      // are then sent as 0.
      const held = binAt(store, SGLN).items.find(isOf(item))
      const { acctDeptNbr, casePackQty, description, itemNbr, primeItemNbr, primeUpcNbr, size } = item
      return {
        item: {
          acctDeptNbr,
          casePackQty,
          description,
          itemNbr,
          primeItemNbr,
          primeUpcNbr,
          retail: item.retail,
          size,
          upc: item.upc,
        },
        binDefaultQty: casePackQty,
        currentBinQty: held?.quantity ?? 0,
        pickableQty: held?.pickQuantity ?? 0,
        inAnotherBinInd: store.bins.some(({ sgln, items }) => sgln !== SGLN && items.some(isOf(item))),
      }
    },
  }),
]
