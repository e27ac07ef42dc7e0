import { isToAudit, reserveOf } from '../../store/counts.ts'
import type { Item, SalesFloorPlace } from '../../store/item.ts'
import type { Bin, Section } from '../../store/places.ts'
import type { Store } from '../../store.ts'
import { Failure, storeOperation } from '../operation.ts'
import { itemOf } from './item-lookup.ts'

export const itemLocationsOperations = [
  storeOperation({
    path: '/storemgmttools/GetProductLocation',
    account: 'storeManagement',
    namespace: '/SupplyChain/ProductLocationManagement/datatypes/GetProductLocation/1.0/',
    action:
      '/SupplyChain/ProductLocationManagement/wsdl/GetProductLocation/1.0//soap11/GetProductLocation/getProductLocation',
    request:
      'getProductLocationRequest(GlobalTradeItem(gtin)? Item(number)? ProductLocations(isBackroom? isSalesFloor? isAllModulars?) User(Language(code) Credentials(userID) Node(location(countryCode) nodeID)) isStoreInAnnualInv?)',
    qualified: 'all',
    headers: { 'KVT-SVC-VERSION': '3' },
    gateway: ['AL', '/GetProductLocation'],
    reply: 'getProductLocationResponse',
    answer({ GlobalTradeItem, Item, ProductLocations: wanted }, store) {
      const item = itemOf(store, GlobalTradeItem?.gtin ?? Item?.number)
      const places = reserveOf(store, item)
      if (!item.salesFloor.length && !places.length) throw new Failure(400, 'The item has no place')
      return {
        ProductLocations: {
          SalesFloor: wanted.isSalesFloor && { Zone: item.salesFloor.map(zone) },
          Backroom: wanted.isBackroom && backroom(store, item, places),
        },
      }
    },
  }),
]

const zone = ({ zone, aisle, section, modular }: SalesFloorPlace) => ({
  id: zone,
  Aisle: {
    id: aisle,
    Section: {
      id: section,
      type: { isFeature: false, name: 'Standard' },
      Modular: modular && {
        planID: modular.planId,
        ModularDepartment: { ModularCategory: { number: modular.category } },
        modularSection: { id: modular.section, modularPosition: { sequenceNumber: modular.position } },
      },
    },
  },
})

function backroom(store: Store, item: Item, places: (Bin | Section)[]) {
  return {
    Zone: places.map((place) => {
      if (!('rack' in place)) {
        const stock = { id: place.section, sectionQuantity: { amount: item.backroomQty / places.length } }
        return { id: place.zone, Aisle: { id: place.aisle, Section: stock } }
      }
      const held = place.items.find(({ upc }) => upc === item.upc)!
      const bin = {
        id: place.slot,
        sgln: place.sgln,
        BinType: {
          name: place.location,
          BinSubtype: { name: place.type },
          AuditDetails: { isAudited: !isToAudit(store, place) },
        },
        binQuantity: { amount: held.quantity },
      }
      return { id: 'B', Aisle: { id: place.aisle, Rack: { number: place.rack, Bin: bin } } }
    }),
  }
}
