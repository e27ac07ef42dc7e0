/*
 * Answers what is asked when an item is looked up: its product record, its places, the items in a
 * place, its cross-reference chain and the verdict of a named rule. Two further requests set or
 * clear its feature flag. The handlers find the item in the store and pass it to the functions
 * below the operations, which arrange its fields in the nested form of the replies. Apart from the
 * feature flag, this code changes nothing in an item.
 */
import type { Store } from '../../store.ts'
import { isToAudit, reserveOf } from '../../store/counts.ts'
import { findItem, type Item, type SalesFloorPlace } from '../../store/item.ts'
import type { Bin, Section } from '../../store/places.ts'
import { isFeature, isWithin } from '../../store/sales-floor.ts'
import { Refusal } from '../../types.ts'
import { itemOf, sectionWith } from '../known.ts'
import { Failure, storeOperation } from '../operation.ts'

export const operations = [
  storeOperation({
    path: '/storemgmttools/GetProductOffering',
    account: 'storeManagement',
    namespace: '/DemandChain/ProductandServiceCatalogManagement/datatypes/GetProductInfo/1.0/',
    action:
      '/DemandChain/ProductAndServiceCatalogManagement/wsdl/GetProductInfo/1.0//soap11/GetProductInfo/getInfo',
    request: 'getProductInfoRequest(product(globalTradeItem(gtin)) user(language(code)))',
    qualified: 'all',
    gateway: ['ORU', '/GetProductOffering'],
    gatewayRequest:
      'getProductInfoRequest(product(globalTradeItem(gtin)) productLocations(isBackroom isSalesFloor) user(language(code)))',
    reply: 'getProductInfoResponse',
    answer({ product }, { items }) {
      // findItem may come back with nothing, so the missing item is turned into a failure here,
      // before offering reads its fields.
      const item = findItem(items, product.globalTradeItem.gtin)
      if (!item) throw new Failure(400, 'The item is not on file')
      return { product: offering(item) }
    },
  }),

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
      // An item number counts only when the request carries no GTIN.
      const item = itemOf(store, GlobalTradeItem?.gtin ?? Item?.number)
      const places = reserveOf(store, item)
      // One place of either kind is enough. An item that lies only in the backroom is answered
      // even when the sales floor is asked for, and its list of zones is then empty.
      if (!item.salesFloor.length && !places.length) throw new Failure(400, 'The item has no place')
      // A part that was not asked for is not built: the falsy flag itself stands in its place.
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
      // An item matches by its plan, and by its modular section only if one is named. Without a
      // name the list is searched for undefined, which is its first entry. Places without a
      // modular never match.
      const isInPlan = ({ modular }: SalesFloorPlace) =>
        !!modular &&
        modular.planId === Modular.planID &&
        [undefined, modular.section].includes(Modular.modularSection?.id)
      // The section is looked up only when the request gives no plan. Both tests take a sales
      // floor place, so productsAt need not know which one is used.
      const isMeant = Modular ? isInPlan : isWithin(sectionWith(store, id))
      return { Products: { Product: store.items.flatMap((item) => productsAt(item, isMeant)) } }
    },
  }),

  storeOperation({
    path: '/storemgmttools/getItemXRefChain',
    account: 'storeManagement',
    namespace: '/SupplyChain/SourcingManagement/datatypes/GetItemXRefChain/1.0/',
    action:
      '/SupplyChain/SourcingManagement/wsdl/GetItemXRefChain/1.0//soap11/GetItemXRefChain/getItemXRefChain',
    request: 'getItemXRefChainRequest(Item(number))',
    qualified: 'all',
    gateway: ['ORU', '/getItemXRefChain'],
    reply: 'getItemXRefChainResponse',
    answer({ Item }, store) {
      const { primeItemNbr, isInCrossReferenceChain } = itemOf(store, Item.number)
      // An item outside a chain gets an answer without content, not a failure.
      if (!isInCrossReferenceChain) return
      // All items with the same prime item belong to the chain, the one asked for included. The
      // prime is the one whose own number equals the shared number.
      const chain = store.items.filter((item) => item.primeItemNbr === primeItemNbr)
      return {
        ItemXRefChain: {
          Item: chain.map(({ itemNbr, upc, description }) => ({
            number: itemNbr,
            isPrime: itemNbr === primeItemNbr,
            globalTradeItem: { gtin: upc, description },
          })),
        },
      }
    },
  }),

  storeOperation({
    path: '/mobility/evaluateOruRule',
    account: 'inventory',
    service: 'evaluateOruRule',
    request: 'evaluateOruRule(input item(itemNbr? upcNbr?) transactionID applicationName)',
    qualified: ['item'],
    gateway: ['ORU', '/evaluateOruRule'],
    reply: 'evaluateOruRuleResponse',
    answer(fields, store) {
      // Here the item number goes first and the UPC is the fallback, the reverse of the location
      // request.
      const item = itemOf(store, fields.item.itemNbr ?? fields.item.upcNbr)
      // The description is filled up with blanks to 40 characters, so a name of 4 letters gets 36
      // blanks. A longer one is not cut. The fields of the verdict are added beside it.
      return {
        item: { itemNbr: item.itemNbr, upcNbr: item.upc },
        itemDescription: item.description.padEnd(40),
        ...verdict(fields.applicationName, item),
      }
    },
  }),

  ...[true, false].map((isOnFeature) => {
    // The same request is built twice, for setting and for clearing the flag; only the operation
    // name and the value differ.
    const operation = isOnFeature ? 'addItemToFeature' : 'removeItemFromFeature'
    return storeOperation({
      path: `/mobility/${operation}`,
      account: 'inventoryStrict',
      service: 'itemOnFeature',
      action: `/StoreSystems/StoreServices/wsdl/itemOnFeature/1.0//soap11/itemOnFeature/${operation}`,
      request: `${operation}(coreInput item(itemNbr))`,
      gateway: ['ORU', `/${operation}`],
      // The void drops the assigned value, so that the answer has no content. The new flag appears
      // in the next product record.
      answer: ({ item }, store) => void (itemOf(store, item.itemNbr).isOnFeature = isOnFeature),
    })
  }),
]

const quantity = (amount: number) => ({ quantity: { amount } })
/**
 * Money is sent as text with two decimals: 2.5 becomes "2.50".
 */
const amount = (value: number) => ({ amount: { value: value.toFixed(2) } })

function offering(item: Item) {
  // The margin is a percentage of the retail price: 10.00 at a margin of 25 gives 2.50, which is
  // sent as the markup.
  const profit = (item.retail * item.margin) / 100
  // The names of these keys are sent as the states of the quantities, so renaming one changes the
  // reply. They also decide, through the pattern below, whether a 0 is sent.
  const units = {
    onOrderQty: item.onOrderQty,
    inWhseQty: item.inWhseQty,
    inTransitQty: item.inTransitQty,
    pendingSalesFloorCountQty: item.pendingSalesFloorCountQty,
    pendingBackroomCountQty: item.pendingBackroomCountQty,
    pendingPickQty: item.pendingPickQty,
    casePackQty: item.casePackQty,
    shelfCapacityQty: item.shelfCapacityQty,
    onHandQty: item.onHandQty,
    backroomQty: item.backroomQty,
    fractionalOnHandQty: item.fractionalOnHandQty,
  }
  // Of the quantities that are 0, the two pending counts remain, while pendingPickQty drops out,
  // as its name does not contain Count. A negative quantity is sent, since only 0 is falsy. The
  // clearance details are undefined for an item that is not on clearance, but the flag is sent as
  // false.
  return {
    item: {
      number: item.itemNbr,
      primeItem: item.primeItemNbr,
      replenishmentCarryOption: item.carryOption && `Optn: ${item.carryOption}`,
      replenishmentCarryStatus: { description: `Stat:${item.isActive ? '/ACTIVE' : '/INACTIVE'}` },
      isInCrossReferenceChain: item.isInCrossReferenceChain,
    },
    globalTradeItem: { gtin: item.upc, description: item.description },
    accountingDepartment: { number: item.acctDeptNbr },
    price: amount(item.retail),
    margin: amount(item.margin),
    markup: amount(profit),
    wasPrice: amount(item.wasPrice),
    isOnFeature: item.isOnFeature,
    isRecalled: item.isRecalled,
    quantityOnHand: {
      totalQuantity: { uom: item.uom },
      // What is not sent is 0. A pending count of 0 is sent, though, as it is a count.
      inventoryUnits: Object.entries(units)
        .filter(([state, qty]) => qty || /pending.*Count/.test(state))
        .map(([state, qty]) => ({ state: { state }, ...quantity(qty) })),
    },
    productInformation: {
      size: item.size,
      color: item.color,
      basePrice: amount(item.wasPrice),
      arrivalDate: item.arrivalDate,
      orderDate: item.orderDate,
      clearance: {
        isOnClearance: !!item.clearance,
        isHomeOfficeInitiated: item.clearance?.isHomeOfficeInitiated,
        clearanceLevel: item.clearance?.level,
      },
      hasEASTag: item.hasEASTag,
      isHazmat: item.isHazmat,
      isNonSellable: item.isNonSellable,
      isOnPromotion: item.isOnPromotion,
      isOnRollback: item.isOnRollback,
      isVariableWeight: item.isVariableWeight,
      isWicEligible: item.isWicEligible,
      lastPOSDate: item.lastSaleDate,
      fractionalOnHandInd: !!item.fractionalOnHandQty,
    },
  }
}

/** The rules that the app asks for by name. Each gives yes or no for an item, or a word. */
const rules: Record<string, (item: Item) => boolean | string> = {
  // The first reason that applies wins, so an item that is both recalled and deleted is reported
  // as RECALLED. A pending pick is looked at only when nothing speaks against the item. As each
  // branch gives a word, verdict counts the result as yes throughout.
  SW_TOPSTOCK(item) {
    if (item.isRecalled) return 'RECALLED'
    if (item.isNonSellable) return 'NON-SELLABLE'
    if (item.carryOption === 'DELETED') return 'DELETED'
    return item.pendingPickQty ? 'PICK' : 'SCANNED'
  },
  // Without backroom stock this gives the text that verdict takes for a no.
  STOCKME: ({ backroomQty }) => (backroomQty ? 'STOCKME' : ''),
  SUPPLIER: ({ inWhseQty }) => inWhseQty > 0,
  BULK_OOS_LABEL: ({ casePackQty }) => casePackQty === 1,
  BAGGED_ITEMS: ({ isVariableWeight }) => isVariableWeight,
}

/**
 * Turns what a rule says into reply fields. The word PICK gives true and the message "PICK"
 * followed by three blanks, while a rule that says only true or false gives no message. A name
 * without a rule is refused.
 */
function verdict(name: string, item: Item) {
  const rule = rules[name]
  if (!rule) throw new Refusal(`There is no rule ${name}`)
  const said = rule(item)
  return typeof said === 'string'
    ? { evaluationResult: said !== '', message: `${said}   ` }
    : { evaluationResult: said }
}

/**
 * Lists an item once for each place that passes the test, so two matching places give two entries.
 * The modular location is undefined where the place has no modular.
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

/**
 * Nests one sales floor place from the zone down to the position. An item with two places in the
 * same zone gets two zone entries, as nothing is merged.
 */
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

/**
 * Gives one zone entry per reserve place, in one of two forms: a section with a share of the
 * stock, or a bin in a rack with its own quantity.
 */
function backroom(store: Store, item: Item, places: (Bin | Section)[]) {
  return {
    Zone: places.map((place) => {
      if (!('rack' in place)) {
        // The share is calculated, not counted: a backroom quantity of 10 in 4 places gives 2.5
        // for a section. It is not rounded.
        const stock = { id: place.section, sectionQuantity: { amount: item.backroomQty / places.length } }
        return { id: place.zone, Aisle: { id: place.aisle, Section: stock } }
      }
      // Each bin passed in must hold this UPC, as the assertion hides a missing entry from the
      // type checker and held.quantity would then throw.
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
      // Bins are all reported in zone B, whereas sections name their own zone.
      return { id: 'B', Aisle: { id: place.aisle, Rack: { number: place.rack, Bin: bin } } }
    }),
  }
}
