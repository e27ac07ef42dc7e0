/*
 * Lists the items of a bin, tells whether a quantity fits on an item's shelf, and puts pallets
 * into a section. Each operation pairs the shape of its request with an answer that reads the
 * store's records. Binning pallets also writes: it changes the section that a pallet points to.
 */
import { binAt, itemOf } from '../back-end/known.ts'
import { Failure, storeOperation } from '../back-end/operation.ts'
import { matching } from '../back-end/operations/binning.ts'
import { roomOnShelf } from '../store/item.ts'

export const flags = ['@UA-BIN']

export const operations = [
  storeOperation({
    path: '/mobility/getAllItemsInBin',
    account: 'inventory',
    service: 'GetAllItemsInBin',
    request: 'getAllItemsInBin(input bin(SGLN))',
    reply: 'getAllItemsInBinResponse',
    answer: ({ bin }, store) => ({
      itemsInBin: binAt(store, bin.SGLN).items.map(({ upc, quantity }) => ({ item: { upc }, quantity })),
    }),
  }),

  storeOperation({
    path: '/mobility/forcedIntoBin',
    account: 'inventory',
    service: 'ForcedIntoBin',
    request: 'forcedIntoBin(input binQty item(itemNbr upc primeItemNbr primeUpc) currentBin(SGLN))',
    qualified: ['item'],
    reply: 'forcedIntoBinResponse',
    answer({ binQty, item }, store) {
      // Both flags carry one result. With room for 5, a quantity of 5 gives true twice and 6 gives
      // false twice.
      const fits = roomOnShelf(itemOf(store, item.upc)) >= Number(binQty)
      return { displayMessageInd: fits, forcedIntoBinInd: fits }
    },
  }),

  storeOperation({
    path: '/mobility/binPallet',
    account: 'inventory',
    service: 'BinItem',
    request: 'binPallet(input alBin(sgln? alBarCode? zone? aisle? section?) palletIDList(palletID*))',
    qualified: ['palletIDList'],
    answer({ alBin: { alBarCode: id, ...place }, palletIDList: { palletID: ids } }, { sections, pallets }) {
      // A bar code outranks the other fields of the place, which count only without it. The first
      // match wins.
      const [section] = sections.filter(matching(id ? { id } : place))
      const binned = pallets.filter((pallet) => ids.includes(pallet.id))
      // Both checks come before the loop, so a refused request moves no pallet. An unknown id
      // leaves fewer pallets than ids, and so does an id sent twice.
      if (!section || binned.length < ids.length) throw new Failure(404, 'There is no such place or pallet')
      for (const pallet of binned) pallet.sectionId = section.id
    },
  }),
]
