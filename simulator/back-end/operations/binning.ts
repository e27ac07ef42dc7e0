/*
 * Finds bins and sections by a partial description, and books items into and out of bins and
 * pallets out of sections. Both lists hand the place fields of the request to `matching`, which
 * compares them by name with the properties of each place. The handlers that change something
 * finish their lookups and checks before the first write. Quantities then go to `hold` as new
 * totals, except when an item is removed entirely, which is booked in the handler itself.
 */
import type { Item } from '../../store/item.ts'
import { hold, isOf, type Bin } from '../../store/places.ts'
import { isToPick, namesOf } from '../backroom.ts'
import { binAt, itemOf, palletsAt } from '../known.ts'
import { Failure, storeOperation } from '../operation.ts'
import type { Fields } from '../shape.ts'

const service = {
  account: 'inventory',
  service: 'GetBinList',
} as const

export const operations = [
  storeOperation({
    ...service,
    path: '/mobility/getBinList',
    request: 'getBinListRequest(input bin(SGLN? binBarCode? aisle? rack? slot?) allDept)',
    gateway: ['ORU', '/getBinList'],
    reply: 'getBinListResponse',
    // The request's `SGLN` and `binBarCode` are renamed to the property names of a bin, since
    // `matching` looks fields up by name. A pick count of 0 becomes undefined.
    answer: ({ bin: { SGLN: sgln, binBarCode: barcode, ...place } }, { bins }) => ({
      binList: bins.filter(matching({ sgln, barcode, ...place })).map((bin) => ({
        ...namesOf(bin),
        skuQty: bin.items.length,
        nbrOfPicks: bin.items.filter(isToPick).length || undefined,
      })),
    }),
  }),

  storeOperation({
    ...service,
    path: '/mobility/getBinList_AL',
    request: 'getBinListRequest_AL(input alBin(sgln? alBarCode? zone? aisle? section?) allDept)',
    reply: 'getBinListResponse_AL',
    /** A label's barcode identifies the place, so the other fields of the request are ignored. */
    answer: ({ alBin: { alBarCode: id, ...place } }, { sections, items }) => ({
      alBinList: sections.filter(matching(id ? { id } : place)).map(({ sgln, zone, aisle, section }) => ({
        sgln,
        zone,
        aisle,
        section,
        objectTypeName: 'Section',
        relationshipTypeName: 'Reserve',
        skuQty: items.filter(({ salesFloor }) =>
          salesFloor.some((at) => at.zone === zone && at.aisle === aisle && at.section === section),
        ).length,
      })),
    }),
  }),

  storeOperation({
    path: '/mobility/binItem',
    account: 'inventory',
    service: 'BinItem',
    gateway: ['ORU', '/binItem'],
    request:
      'binItem(input bin(SGLN) itemsToBin(item(itemNbr upc primeItemNbr primeUpc) binningQty forcedIntoBin)*)',
    qualified: ['itemsToBin', 'item'],
    answer({ bin, itemsToBin }, store) {
      const into = binAt(store, bin.SGLN)
      // Converts every entry before any is booked, so one refused quantity leaves the bin as it
      // was.
      const binned = (itemsToBin as Fields[]).map(({ item, binningQty }) => {
        // Takes whole numbers and up to two decimals: "2" and "2.25" pass, "2." and "1.234" do
        // not.
        if (!/^\d+(\.\d{1,2})?$/.test(binningQty)) throw new Failure(400, `"${binningQty}" is no quantity`)
        return { item: itemOf(store, item.upc), quantity: Number(binningQty) }
      })
      for (const { item, quantity } of binned) put(item, quantity, into)
    },
  }),

  storeOperation({
    path: '/mobility/removeItemFromBin',
    account: 'inventory',
    service: 'RemoveItemFromBin',
    gateway: ['ORU', '/removeItemFromBin'],
    request: 'removeItemFromBin(input bin(SGLN) removeItem(itemNbr upc primeItem primeUpc)) Qty?',
    qualified: ['removeItem'],
    /** Without `Qty`, all pieces of the item are removed. */
    answer({ bin, removeItem, Qty }, store) {
      const from = binAt(store, bin.SGLN)
      const item = itemOf(store, removeItem.upc)
      const held = from.items.find(isOf(item))
      if (!held) throw new Failure(404, 'The item is not in the bin')
      // Passes on what remains: 2.5 held and a `Qty` of 1 leave 1.5.
      if (Qty) return hold(from, item, held.quantity - Number(Qty))
      from.items.splice(from.items.indexOf(held), 1)
      // Only the backroom loses the pieces here; the on-hand quantity is not touched.
      item.backroomQty -= held.quantity
    },
  }),

  storeOperation({
    path: '/mobility/removePalletFromBin',
    account: 'inventory',
    service: 'RemoveItemFromBin',
    request: 'removePalletFromBin(input alBin(sgln) palletIDList(palletID*))',
    qualified: ['palletIDList'],
    answer({ alBin: { sgln }, palletIDList: { palletID: ids } }, store) {
      const leaving = palletsAt(store, sgln).filter(({ id }) => ids.includes(id))
      // One id that is not among this section's pallets fails the request while all of them still
      // stand there.
      if (leaving.length < ids.length) throw new Failure(404, 'The pallet is not in the bin')
      for (const pallet of leaving) delete pallet.sectionId
    },
  }),
]

/** Matches places by the given fields. An empty field matches every place, and 7 matches 007. */
export const matching = (wanted: Fields) => (place: object) =>
  Object.entries(wanted).every(([name, value]) => {
    // A property the place lacks is undefined here and becomes NaN as a number, so a value wanted
    // for it never matches.
    const known = (place as Fields)[name]
    // All given fields must match. A value that is not purely digits has to be identical, so "A7"
    // does not find "A07". Wanted fields that are all empty let every place through.
    return !value || value === known || (/^\d+$/.test(value) && Number(value) === Number(known))
  })

/**
 * Makes a total out of an addition, because `hold` replaces the quantity: 1.5 more on top of 2
 * becomes 3.5.
 */
const put = (item: Item, quantity: number, bin: Bin) =>
  hold(bin, item, quantity + (bin.items.find(isOf(item))?.quantity ?? 0))
