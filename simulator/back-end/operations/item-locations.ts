/*
 * Tells where an item lies and, the other way round, which items lie in a given place. For an
 * item, its sales floor places are joined with the reserve places that reserveOf finds. For a
 * place, all items are searched and the sales floor places that pass a test are kept. The
 * functions below the operations bring places into the nested form of the replies.
 */
import type { Store } from '../../store.ts'
import { isToAudit, reserveOf } from '../../store/counts.ts'
import type { Item, SalesFloorPlace } from '../../store/item.ts'
import type { Bin, Section } from '../../store/places.ts'
import { isFeature, isWithin } from '../../store/sales-floor.ts'
import { Failure, storeOperation } from '../operation.ts'
import { itemOf } from './item-lookup.ts'
import { sectionWith } from './section-content.ts'

export const operations = [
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
      // The GTIN is preferred, and the item number is used only when there is none.
      const item = itemOf(store, GlobalTradeItem?.gtin ?? Item?.number)
      const places = reserveOf(store, item)
      // This fails only if the item has neither kind of place, whichever kind was asked for.
      if (!item.salesFloor.length && !places.length) throw new Failure(400, 'The item has no place')
      return {
        ProductLocations: {
          SalesFloor: wanted.isSalesFloor && { Zone: item.salesFloor.map(zone) },
          Backroom: wanted.isBackroom && backroom(store, item, places),
        },
      }
    },
  }),

  storeOperation({
    path: '/storemgmttools/getProductsInLocation',
    account: 'storeManagement',
    namespace: '/SupplyChain/ProductLocationManagement/datatypes/GetProductsInLocation/1.0/',
    action:
      '/SupplyChain/ProductLocationManagement/wsdl/GetProductsInLocation/1.0//soap11/GetProductsInLocation/getProductsInLocation',
    request: 'getProductsInLocationRequest(Zone(Aisle(Section(Modular(planID)))))',
    qualified: 'all',
    gateway: ['AL', '/getProductsInLocation'],
    gatewayRequest:
      'getProductsInLocationRequest(Zone(Aisle(Section(Modular(planID modularSection(id)?)? id?))))',
    reply: 'getProductsInLocationResponse',
    answer({ Zone }, store) {
      const { Modular, id } = Zone.Aisle.Section
      // When the request names no modular section, undefined is looked for and found in the list,
      // so all sections of the plan match. Otherwise the section must be equal.
      const isInPlan = ({ modular }: SalesFloorPlace) =>
        !!modular &&
        modular.planId === Modular.planID &&
        [undefined, modular.section].includes(Modular.modularSection?.id)
      // sectionWith is called only when no plan is given, as the id is then what tells the
      // section.
      const isMeant = Modular ? isInPlan : isWithin(sectionWith(store, id))
      return { Products: { Product: store.items.flatMap((item) => productsAt(item, isMeant)) } }
    },
  }),
]

/**
 * Gives one entry per matching place, so an item that lies there twice is listed twice, and one
 * that does not lie there adds nothing.
 */
const productsAt = (item: Item, isMeant: (at: SalesFloorPlace) => boolean) =>
  item.salesFloor.filter(isMeant).map(({ modular }) => ({
    GlobalTradeItem: { gtin: item.upc, description: item.description },
    Item: { number: item.itemNbr },
    PrimeItem: { number: item.primeItemNbr },
    ModularLocation: modular && {
      ModularDepartment: { number: item.acctDeptNbr, ModularCategory: { number: modular.category } },
      modularSection: { id: modular.section, modularPosition: { sequenceNumber: modular.position } },
    },
  }))

const zone = ({ zone, aisle, section, relationshipType, modular }: SalesFloorPlace) => ({
  id: zone,
  Aisle: {
    id: aisle,
    Section: {
      id: section,
      type: { isFeature: isFeature(relationshipType), name: 'Standard' },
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
      // Only bins have a rack, and this tells them from sections.
      if (!('rack' in place)) {
        // A section knows no quantity per item, so the backroom quantity is split evenly over the
        // places: 24 over 3 places gives 8.
        const stock = { id: place.section, sectionQuantity: { amount: item.backroomQty / places.length } }
        return { id: place.zone, Aisle: { id: place.aisle, Section: stock } }
      }
      // The assertion relies on reserveOf returning only bins that hold this UPC. For any other
      // bin, reading the quantity below would throw.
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
