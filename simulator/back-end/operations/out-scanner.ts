/*
 * Records that an item is missing from its shelf and replies with where to look for it. The answer
 * finds the item and its backroom bin, adds the item number to the store's outs, and builds the
 * reply from the item's quantities and places. The hint code comes from a chain of tests in which
 * the first match wins.
 */
import type { Item } from '../../store/item.ts'
import { isFeature } from '../../store/sales-floor.ts'
import { itemOf } from '../known.ts'
import { storeOperation } from '../operation.ts'

export const operations = [
  storeOperation({
    path: '/mobility/createItemNOSRecord',
    account: 'inventory',
    service: 'itemNotOnShelf',
    action: '/StoreSystems/StoreServices/wsdl/itemNotOnShelf/1.0//soap11/itemNotOnShelf/createItemNOSRecord',
    request: 'createItemNOSRecord(coreInput item(upcNbr?)? applicationName?)',
    gateway: ['ORU', '/createItemNOSRecord'],
    reply: 'createItemNOSRecordResponse',
    answer({ item: wanted, applicationName }, store) {
      const item = itemOf(store, wanted?.upcNbr ?? '')
      const bin = store.bins.find(({ items }) => items.some(({ upc }) => upc === item.upc))
      store.outs.push(item.itemNbr)
      // The hint is worked out for one application only. The location stays undefined when the
      // backroom quantity is 0 or no bin lists the item.
      return {
        item: { upcNbr: item.upc, itemNbr: item.itemNbr },
        message: applicationName === 'SW_SCANOUTS' ? whereabouts(item) : '',
        printOutOfStockLabel: needsOutLabel(item),
        description: item.description,
        shelfCapacity: item.shelfCapacityQty,
        backroomQty: item.backroomQty,
        backroomLocation: item.backroomQty
          ? bin && { aisle: bin.aisle, rack: bin.rack, slot: bin.slot }
          : undefined,
      }
    },
  }),
]

/** An empty shelf needs an out-of-stock label, unless the backroom has the item. */
export const needsOutLabel = ({ backroomQty }: Item) => !backroomQty

/** The code for where an item may be that is missing on its shelf, or for what is wrong with its books. */
function whereabouts(item: Item) {
  // Feature places count neither as top stock nor towards several locations.
  const places = item.salesFloor.filter(({ relationshipType }) => !isFeature(relationshipType))
  // The order decides: an item with supplyOut set and 6 in the backroom gives "LTO", not "PICK".
  if (item.supplyOut) return 'LTO'
  if (item.backroomQty) return 'PICK'
  if (places.some(({ relationshipType }) => relationshipType === TOP_STOCK)) return 'OVERSTOCK'
  if (item.isOnFeature) return 'FEATURE'
  if (places.length > 1) return 'MULTILOCATIONS'
  // This compares text, which follows time only if arrivalDate is written year first, as
  // toISOString does.
  if (item.arrivalDate < new Date().toISOString()) return 'DELIVERED'
  // With a case of 12, 13 on hand gives "FINDORFIX", 12 gives "OVERSTATED" and 0 gives no code.
  if (item.onHandQty > item.casePackQty) return 'FINDORFIX'
  return item.onHandQty > 0 ? 'OVERSTATED' : ''
}

const TOP_STOCK = '7'
