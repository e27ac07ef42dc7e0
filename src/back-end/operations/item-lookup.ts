/*
 * Turns what a caller knows about an item or a modular into requests to the store's back end. A
 * lookup builds the request's fields and passes them to `callStore`, along with the service's
 * names and an adapter that shapes the reply. Where the gateway and the SOAP service need
 * different content, `differs` holds the value for each. Putting an item on feature and taking it
 * off share one helper, while replenishment and the creation of local items come from neighbouring
 * modules. Nothing is kept between calls.
 */
import { ItemLookupAdapterPublic } from '../adapters/item-lookup'
import type { ProductOffering } from '../adapters/product-offering'
import { callStore, differs, input, type ForChange, type WrapperOptions } from '../operation'
import { createLocalItem, type LocalItemOptions } from './item-update'
import { replenishmentOperations } from './replenishment'

type ItemOptions = WrapperOptions & { itemNbr: string }

/** Selects an item by its UPC or number, and the kinds of places to list. */
interface LocationsOptions extends WrapperOptions, ForChange {
  /**
   * Wins over `itemNbr` if both are given: the request then names the item by its GTIN alone.
   */
  upc?: string | number
  itemNbr?: string
  /**
   * Asks for backroom, sales floor and modulars together, whatever their own flags say.
   */
  allLocations?: boolean
  isBackroom?: boolean
  isSalesFloor?: boolean
  isAllModulars?: boolean
  /** True while the store counts its bins ahead of the annual inventory. */
  isStoreInAnnualInventory?: boolean
}

/**
 * Selects a modular by its plan. Only the gateway can select a single section of the modular, or a section of an
 * aisle.
 */
interface ProductsOptions extends WrapperOptions, ForChange {
  planId?: string
  /**
   * A section within the modular of `planId`. It takes precedence over `sectionID`.
   */
  modSection?: string
  /**
   * A section of an aisle. It counts only without a `modSection`, and is then sent without the
   * plan.
   */
  sectionID?: string
}

/** Operations that look up an item, and put it on feature or take it off. */
export const ItemLookupServicesPublic = {
  // The UPC goes out as the GTIN. An unknown one rejects with code 400, so callers needn't check
  // for an empty offering.
  GetProductOffering({
    user,
    upc,
    forApp,
  }: WrapperOptions & ForChange & { upc: string | number }): Promise<ProductOffering> {
    return callStore({
      user,
      forApp,
      path: '/storemgmttools/GetProductOffering',
      account: 'storeManagement',
      namespace: '/DemandChain/ProductandServiceCatalogManagement/datatypes/GetProductInfo/1.0/',
      action:
        '/DemandChain/ProductAndServiceCatalogManagement/wsdl/GetProductInfo/1.0//soap11/GetProductInfo/getInfo',
      gateway: '/GetProductOffering',
      qualified: 'all',
      fields: {
        getProductInfoRequest: {
          product: { globalTradeItem: { gtin: upc } },
          productLocations: differs({ gateway: { isBackroom: 'false', isSalesFloor: 'false' } }),
          user: { language: { code: '101' } },
        },
      },
      reads: 'getProductInfoResponse',
      // This adapter takes the product without its envelope, whereas the other adapters here get
      // the reply as it comes.
      adapter: ({ product }, times) => ItemLookupAdapterPublic.adaptGetProductOffering(product, times),
    })
  },

  /** Lists the places of an item. Fails with code 400 if it has none. */
  GetProductLocations({ user, upc, itemNbr, allLocations, forApp, ...wanted }: LocationsOptions) {
    // Gives "TRUE" or undefined, never "FALSE". With only `isBackroom` set, the backroom gets
    // "TRUE" and the other two stay undefined; with `allLocations`, all three get "TRUE".
    const asked = (isWanted?: boolean) => (allLocations || isWanted ? 'TRUE' : undefined)
    return callStore({
      user,
      path: '/storemgmttools/GetProductLocation',
      account: 'storeManagement',
      namespace: '/SupplyChain/ProductLocationManagement/datatypes/GetProductLocation/1.0/',
      action:
        '/SupplyChain/ProductLocationManagement/wsdl/GetProductLocation/1.0//soap11/GetProductLocation/getProductLocation',
      gateway: '/GetProductLocation',
      application: 'AL',
      headers: { 'KVT-SVC-VERSION': '3' },
      qualified: 'all',
      fields: {
        getProductLocationRequest: {
          GlobalTradeItem: upc ? { gtin: upc } : undefined,
          Item: !upc && itemNbr ? { number: itemNbr } : undefined,
          ProductLocations: {
            isBackroom: asked(wanted.isBackroom),
            isSalesFloor: asked(wanted.isSalesFloor),
            isAllModulars: asked(wanted.isAllModulars),
          },
          User: {
            Language: { code: 'EN-US' },
            Credentials: { userID: user.userid },
            Node: { location: { countryCode: user.country }, nodeID: user.site },
          },
          isStoreInAnnualInv: wanted.isStoreInAnnualInventory || undefined,
        },
      },
      reads: 'getProductLocationResponse',
      forApp,
      adapter: ItemLookupAdapterPublic.adaptGetProductLocations,
    })
  },

  /** Lists the items of a modular or section. */
  GetProductsInLocation({ user, planId, modSection, sectionID, forApp }: ProductsOptions) {
    const modular = { Modular: { planID: planId } }
    const modularSection = { Modular: { planID: planId, modularSection: { id: modSection } } }
    const aisleSection = sectionID ? { id: sectionID } : undefined
    // The narrowest choice wins. Given plan 7, `modSection` 2 and `sectionID` 9, the gateway is
    // asked for section 2 of plan 7. Without the `modSection` it is asked for section 9 alone, and
    // with neither for the whole of plan 7. An empty string counts as not given. SOAP gets the
    // plan in each of these cases.
    const section = modSection ? modularSection : (aisleSection ?? modular)
    return callStore({
      user,
      forApp,
      path: '/storemgmttools/getProductsInLocation',
      account: 'storeManagement',
      namespace: '/SupplyChain/ProductLocationManagement/datatypes/GetProductsInLocation/1.0/',
      action:
        '/SupplyChain/ProductLocationManagement/wsdl/GetProductsInLocation/1.0//soap11/GetProductsInLocation/getProductsInLocation',
      gateway: '/getProductsInLocation',
      application: 'AL',
      qualified: 'all',
      fields: {
        getProductsInLocationRequest: {
          Zone: { Aisle: { Section: differs({ soap: modular, gateway: section }) } },
        },
      },
      reads: 'getProductsInLocationResponse',
      adapter: ItemLookupAdapterPublic.adaptGetProductsInLocation,
    })
  },

  /** Evaluates a named rule for an item. The UPC is only sent if there is no item number. */
  EvaluateOruRule({
    user,
    itemNbr,
    upc,
    applicationName,
    forApp,
  }: WrapperOptions & ForChange & { itemNbr?: string; upc?: string | number; applicationName: string }) {
    // With item number 5 and UPC 7, the item is sent as number 5 alone. An empty UPC becomes
    // undefined, so that no blank value is passed on.
    return callStore({
      user,
      path: '/mobility/evaluateOruRule',
      account: 'inventory',
      service: 'evaluateOruRule',
      gateway: '/evaluateOruRule',
      qualified: ['item'],
      fields: {
        evaluateOruRule: {
          input: input(user),
          item: itemNbr ? { itemNbr } : { upcNbr: upc || undefined },
          transactionID: '12345',
          applicationName,
        },
      },
      reads: 'evaluateOruRuleResponse',
      forApp,
      adapter: ItemLookupAdapterPublic.adaptEvaluateOruRule,
    })
  },

  /** Lists all items that stand for the same product. */
  GetItemXRefChain({ user, itemNbr }: ItemOptions) {
    // The answer is a list even for a chain of one item, and an empty list for an item that
    // belongs to no chain.
    return callStore({
      user,
      path: '/storemgmttools/getItemXRefChain',
      account: 'storeManagement',
      namespace: '/SupplyChain/SourcingManagement/datatypes/GetItemXRefChain/1.0/',
      action:
        '/SupplyChain/SourcingManagement/wsdl/GetItemXRefChain/1.0//soap11/GetItemXRefChain/getItemXRefChain',
      gateway: '/getItemXRefChain',
      qualified: 'all',
      fields: { getItemXRefChainRequest: { Item: { number: itemNbr } } },
      reads: 'getItemXRefChainResponse',
      adapter: ItemLookupAdapterPublic.adaptGetItemXRefChain,
    })
  },

  ...replenishmentOperations,

  // `changeFeature` is a constant declared further down. The arrow function reads it when called;
  // using it directly while this object is being built would throw.
  AddItemToFeature: (options: ItemOptions) => changeFeature('addItemToFeature', options),

  RemoveItemFromFeature: (options: ItemOptions) => changeFeature('removeItemFromFeature', options),

  /**
   * Calls the store's server on every device. No screen uses this version: they call the one of
   * `ItemUpdateServicesPublic`.
   */
  CreateItemMobileNofSmart: (options: LocalItemOptions) => createLocalItem(options, false),
}

/**
 * The operation's name serves as the end of the path, of the action and of the gateway's route,
 * and as the key of the request's only field. Its spelling, including the lower-case first letter,
 * therefore has to match the service in all four places. Unlike the lookups, it also sends the
 * user's language, and it is marked as a call that changes data.
 */
const changeFeature = (operation: string, { user, itemNbr }: ItemOptions) =>
  callStore({
    user,
    path: `/mobility/${operation}`,
    account: 'inventoryStrict',
    service: 'itemOnFeature',
    action: `/StoreSystems/StoreServices/wsdl/itemOnFeature/1.0//soap11/itemOnFeature/${operation}`,
    gateway: `/${operation}`,
    fields: { [operation]: { coreInput: input(user, { languageCode: user.language }), item: { itemNbr } } },
    changes: true,
  })
