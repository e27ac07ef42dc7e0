/*
 * Answers requests about what lies in a store's bins and which pallets stand in a club's sections,
 * and books the changes. A handler first looks up the place and the item or pallets, and a place
 * that is not found ends the request with a 404. Changes to an item in a bin mostly go through
 * `hold`, which takes the new total and keeps the item's backroom and on-hand quantities in step
 * with it; `put` turns an addition into such a total. Pallets hold no list entry in a section:
 * setting or deleting their `sectionId` is the whole move.
 */
import type { Store } from '../../store.ts'
import { roomOnShelf, type Item } from '../../store/item.ts'
import type { Bin, Pallet } from '../../store/places.ts'
import { Failure, storeOperation } from '../operation.ts'
import type { Fields } from '../shape.ts'
import { matching } from './binning.ts'
import { itemOf } from './item-lookup.ts'

/**
 * Spread into both `binItem` and `binPallet`, so the two operations share one account and service
 * name and differ by path and request.
 */
const binItem = { account: 'inventory', service: 'BinItem' } as const

export const operations = [
  storeOperation({
    path: '/mobility/getAllItemsInBin',
    account: 'inventory',
    service: 'GetAllItemsInBin',
    request: 'getAllItemsInBin(input bin(SGLN))',
    reply: 'getAllItemsInBinResponse',
    // An existing bin without items gives an empty list, while an unknown bin fails in `binAt`.
    // The pick quantity is left out of this reply.
    answer: ({ bin }, store) => ({
      itemsInBin: binAt(store, bin.SGLN).items.map(({ upc, quantity }) => ({ item: { upc }, quantity })),
    }),
  }),

  storeOperation({
    path: '/mobility/getItemInformationForBin',
    account: 'inventory',
    service: 'GetItemInformationForBin',
    request: 'getItemInformationForBin(input upc bin(SGLN))',
    reply: 'getItemInformationForBinResponse',
    answer({ upc, bin: { SGLN } }, store) {
      const item = itemOf(store, upc)
      // Stays undefined when the bin holds none of the item. That is no failure here: both
      // quantities below then become 0, and the item's own data is still told.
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

  storeOperation({
    path: '/mobility/forcedIntoBin',
    account: 'inventory',
    service: 'ForcedIntoBin',
    request: 'forcedIntoBin(input binQty item(itemNbr upc primeItemNbr primeUpc) currentBin(SGLN))',
    qualified: ['item'],
    reply: 'forcedIntoBinResponse',
    // Compares the quantity with the room on the shelf and books nothing. With room for 6, a
    // `binQty` of 6 sets both flags and 7 clears both. `currentBin` plays no part in the result.
    answer({ binQty, item }, store) {
      const fits = roomOnShelf(itemOf(store, item.upc)) >= Number(binQty)
      return { displayMessageInd: fits, forcedIntoBinInd: fits }
    },
  }),

  storeOperation({
    ...binItem,
    path: '/mobility/binItem',
    gateway: ['ORU', '/binItem'],
    request:
      'binItem(input bin(SGLN) itemsToBin(item(itemNbr upc primeItemNbr primeUpc) binningQty forcedIntoBin)*)',
    qualified: ['itemsToBin', 'item'],
    reply: 'binItemResponse',
    answer({ bin, itemsToBin }, store) {
      const into = binAt(store, bin.SGLN)
      // Checks and looks up the whole list before the first `put`, so a bad quantity in the third
      // entry leaves the first two unbooked.
      const binned = (itemsToBin as Fields[]).map(({ item, binningQty }) => {
        // Digits only: "12" passes, while "1.5", "-1" and an empty text are refused.
        if (!/^\d+$/.test(binningQty)) throw new Failure(400, `"${binningQty}" is no quantity`)
        return { item: itemOf(store, item.upc), quantity: Number(binningQty) }
      })
      // One after the other, because `put` reads what the bin holds at that moment. An item listed
      // twice with 3 and 4, in a bin that holds 5, ends at 12.
      for (const { item, quantity } of binned) put(item, quantity, into)
      return { itemsBinned: binned.map(({ item: { upc }, quantity }) => ({ item: { upc }, quantity })) }
    },
  }),

  storeOperation({
    path: '/mobility/removeItemFromBin',
    account: 'inventory',
    service: 'RemoveItemFromBin',
    gateway: ['ORU', '/removeItemFromBin'],
    request: 'removeItemFromBin(input bin(SGLN) removeItem(itemNbr upc primeItem primeUpc)) Qty?',
    qualified: ['removeItem'],
    reply: 'removeItemFromBinResponse',
    /** All of the item, or so many of it. */
    answer({ bin, removeItem, Qty }, store) {
      const from = binAt(store, bin.SGLN)
      const item = itemOf(store, removeItem.upc)
      const held = from.items.find(isOf(item))
      if (!held) throw new Failure(404, 'The item is not in the bin')
      // `hold` wants what remains, not what leaves: 10 held and a `Qty` of 4 make 6. Taking
      // exactly what is held makes 0, and `hold` then drops the entry.
      if (Qty) return hold(from, item, held.quantity - Number(Qty))
      from.items.splice(from.items.indexOf(held), 1)
      // `held` is out of the list by now but still carries its quantity. The on-hand quantity of
      // the item stays as it was.
      item.backroomQty -= held.quantity
    },
  }),

  storeOperation({
    ...binItem,
    path: '/mobility/binPallet',
    request: 'binPallet(input alBin(sgln? alBarCode? zone? aisle? section?) palletIDList(palletID*))',
    qualified: ['palletIDList'],
    reply: 'binPalletResponse',
    answer({ alBin: { alBarCode: id, ...place }, palletIDList: { palletID: ids } }, { sections, pallets }) {
      // With a barcode only the id is compared; otherwise the remaining fields of the request are.
      // If several sections match, the first in the store's order is taken.
      const [section] = sections.filter(matching(id ? { id } : place))
      const binned = pallets.filter((pallet) => ids.includes(pallet.id))
      // Fewer pallets than ids means that at least one id was not met. The whole request then
      // fails before a pallet has moved.
      if (!section || binned.length < ids.length) throw new Failure(404, 'There is no such place or pallet')
      // A pallet has one `sectionId`, so this also takes it out of the section where it stood
      // before.
      for (const pallet of binned) pallet.sectionId = section.id
      return { palletsBinnedSummary: { palletsBinned: binned.length } }
    },
  }),

  storeOperation({
    path: '/mobility/removePalletFromBin',
    account: 'inventory',
    service: 'RemoveItemFromBin',
    request: 'removePalletFromBin(input alBin(sgln) palletIDList(palletID*))',
    qualified: ['palletIDList'],
    reply: 'removePalletFromBinResponse',
    answer({ alBin: { sgln }, palletIDList: { palletID: ids } }, store) {
      // Looks only among the pallets of this section, so a pallet that stands elsewhere counts as
      // missing.
      const leaving = palletsAt(store, sgln).filter(({ id }) => ids.includes(id))
      if (leaving.length < ids.length) throw new Failure(404, 'The pallet is not in the bin')
      for (const pallet of leaving) delete pallet.sectionId
    },
  }),

  storeOperation({
    path: '/mobility/deleteCompletedPreCountAudit',
    account: 'inventory',
    service: 'deleteCompletedPreCountAudit',
    gateway: ['ORU', '/deleteCompletedPreCountAudit'],
    request: 'deleteCompletedPreCountAudit(input bin(SGLN))',
    reply: 'deleteCompletedPreCountAuditResponse',
    answer: () => ({ error: { code: 200, description: 'The precount was deleted', success: true } }),
  }),
]

/** A club's bins are its sections. */
export function palletsAt({ sections, pallets }: Store, sgln: string): Pallet[] {
  const section = sections.find((section) => section.sgln === sgln)
  // Keeps an unknown section apart from an empty one, which gives an empty list.
  if (!section) throw new Failure(404, 'There is no such bin')
  return pallets.filter(({ sectionId }) => sectionId === section.id)
}

/**
 * Returns the store's own bin and no copy; the callers rely on this when they change its items.
 */
export function binAt({ bins }: Store, sgln: string): Bin {
  const bin = bins.find((bin) => bin.sgln === sgln)
  if (!bin) throw new Failure(404, 'There is no such bin')
  return bin
}

const isOf =
  (item: Item) =>
  ({ upc }: { upc: string }) =>
    upc === item.upc

/**
 * `hold` sets a total, so what the bin already holds is added first: 3 more on top of 5 calls it
 * with 8.
 */
const put = (item: Item, quantity: number, bin: Bin) =>
  hold(bin, item, quantity + (bin.items.find(isOf(item))?.quantity ?? 0))

/** What a bin holds of an item from now on. More than the books knew of may turn up. */
export function hold({ items }: Bin, item: Item, quantity: number) {
  const held = items.find(isOf(item)) ?? { upc: item.upc, quantity: 0, pickQuantity: 0 }
  // Works with the difference, so it must run before `held.quantity` is overwritten. Going from 5
  // to 8 raises a backroom quantity of 20 to 23.
  item.backroomQty += quantity - held.quantity
  // The store cannot own less than its backroom holds. An on-hand quantity of 21 rises to 23 with
  // a backroom of 23, while one of 30 stays.
  item.onHandQty = Math.max(item.onHandQty, item.backroomQty)
  held.quantity = quantity
  if (!quantity) items.splice(items.indexOf(held), 1)
  else if (!items.includes(held)) items.push(held)
}
