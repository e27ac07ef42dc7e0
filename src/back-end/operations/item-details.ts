/*
 * Reads and changes what the store knows about one item: sales, history, activity, manual orders
 * and markdown plan. Most operations describe a request for `callStore`, which covers the store's
 * server and the gateway, while the markdown plan goes through `callRest`. The helpers at the end
 * supply the settings that related operations share, and `ItemLookupAdapter` shapes most of the
 * replies. A change returns no new state of the item, so a caller has to read the status or
 * history again afterwards.
 */
import { ItemLookupAdapter, type POAssortmentInfo } from '../adapters/item-details'
import type { MarkdownPlanEvent, SentMarkdownPlan } from '../adapters/markdown-plan'
import { callRest, callStore, datatypes, differs, input, url, type WrapperOptions } from '../operation'

type ItemOptions = WrapperOptions & { itemNbr: string }

/** The operations of the item screen. */
export const ItemLookupServices = {
  // The language is fixed at 101 for both kinds of device, whatever the user's own is. The same
  // holds for `GetPIHistory`.
  GetSalesHistory({ user, itemNbr }: ItemOptions) {
    return callStore({
      ...history('getPISalesHistory'),
      user,
      fields: {
        getPISalesHistoryRequest: {
          item: { number: itemNbr },
          user: { credentials: { userID: user.userid }, type: { type: '0' }, language: { code: '101' } },
        },
      },
      reads: 'getPISalesHistoryResponse',
      adapter: ({ pISalesHistory }) => ItemLookupAdapter.adaptGetSalesHistory(pISalesHistory),
    })
  },

  // Asks for six records. The item is named `Item` with a capital here but `item` in
  // `GetSalesHistory`, so the two requests can't share one set of fields.
  GetPIHistory({ user, itemNbr }: ItemOptions) {
    return callStore({
      ...history('getPIHistory'),
      user,
      fields: {
        getPIHistoryRequest: {
          pIHistory: {
            numberOfRecords: '6',
            user: { credentials: { userID: user.userid }, type: { type: '0' }, language: { code: '101' } },
            Item: { number: itemNbr },
          },
        },
      },
      reads: 'getPIHistoryResponse',
      adapter: ({ pIHistory }) => ItemLookupAdapter.adaptGetPIHistory(pIHistory),
    })
  },

  IsItemBinnedOnlyInPOAssortment({ user, itemNbr }: ItemOptions) {
    return callStore<POAssortmentInfo | undefined>({
      user,
      path: '/mobility/IsItemBinnedOnlyInPOAssortment',
      account: 'inventory',
      service: 'IsItemBinnedOnlyInPOAssortment',
      gateway: '/isItemBinnedOnlyInPOAssortment',
      fields: { isItemBinnedOnlyInPOAssortment: { input: input(user), itemNbr } },
      reads: true,
      // With `reads: true` the adapter gets the whole reply and has to pick the element itself.
      // The result can be undefined, and its `isOnlyInPOAssort` is text: compare it with "true",
      // since the text "false" is truthy.
      adapter: (reply) => reply.isItemBinnedOnlyInPOAssortmentResponse,
    })
  },

  AddItemActive: (options: ItemOptions) => changeActivity('activateAnItem', 'activateAnItem', options),

  // Afterwards `CheckManualOrderableStatus` reports the item as not orderable, until
  // `AddItemActive` reverses it.
  RemoveItemInactivate: (options: ItemOptions) =>
    changeActivity('inactivateAnItem', 'itemOnFeature', options),

  /** Adds the scan to the item's history. */
  SetScanDate({ user, itemNbr }: ItemOptions) {
    // The request carries no time, only the item and the user. The time of the scan appears in
    // `lastScanUnit` when `GetPIHistory` is called next.
    return callStore({
      user,
      path: '/mobility/setScanDate',
      account: 'inventoryStrict',
      service: 'ScanDate',
      gateway: '/setScanDate',
      fields: { setScanDate: { input: input(user, { languageCode: user.language }), itemNbr } },
      changes: true,
    })
  },

  // Tells whether the item can be ordered and which order is pending. An item that can't be
  // ordered still gives a normal reply, with `orderable` as the text "false" and a `reasonCode`.
  // The transaction id is a fixed text that ends one digit shorter for the gateway.
  CheckManualOrderableStatus({ user, itemNbr, upc }: ItemOptions & { upc?: string | number }) {
    return callStore({
      ...manualOrder('checkManualOrderableStatus'),
      user,
      fields: {
        checkManualOrderableStatus: {
          coreInput: input(user),
          transactionID: differs({
            soap: 'checkManualOrderableStatus20161206T102205.00001',
            gateway: 'checkManualOrderableStatus20161206T102205.0000',
          }),
          orderItem: { itemNbr, upcNbr: upc },
        },
      },
      reads: 'checkManualOrderableStatusResponse',
      adapter: ItemLookupAdapter.adaptCheckManualOrderableStatus,
    })
  },

  /** A quantity of 0 cancels the pending order. */
  PlaceManualOrder({ user, itemNbr, orderQty }: ItemOptions & { orderQty: number | string }) {
    // The reply repeats the quantity as text: an order of 24 gives a `placedOrderQty` of "24". The
    // order then shows up as `pendingOrderDetails` in `CheckManualOrderableStatus`.
    return callStore({
      ...manualOrder('placeManualOrder'),
      user,
      qualified: ['orderRequestDetails'],
      fields: {
        placeManualOrder: {
          coreInput: input(user),
          transactionID: 'PlaceManualOrder20161206T102205.00001',
          orderRequestDetails: { orderItem: { itemNbr }, requestedOrderQty: orderQty },
        },
      },
      changes: 'placeManualOrderResponse',
      adapter: ItemLookupAdapter.adaptPlaceManualOrder,
    })
  },

  /** The item's markdown plan in this store. `retail` is the current price. */
  GetMarkdownPlan({ user, itemNbr, retail }: ItemOptions & { retail: number }): Promise<MarkdownPlanEvent[]> {
    // The `url` tag encodes the inserted values, so an item number that contains `&` can't change
    // the other parameters.
    return callRest({
      user,
      reads: true,
      dpdomain: 'Markdown',
      method: 'GET',
      urlSuffix: url`md-scenarios-inquiry/mdDetails?item=${itemNbr}&store=${user.site}`,
      // The price isn't part of the request. Only the adapter uses it, when it turns the plan into
      // events, so a new price needs a new call.
      adapter: (plan: SentMarkdownPlan) => ItemLookupAdapter.adaptGetMarkdownPlan(plan, retail),
    })
  },
}

/**
 * Settings for the two history operations. They have a path, account and namespace of their own,
 * so namespace and action are spelled out here instead of a `service` being named. The operation's
 * name has to match in path, action and gateway, which is why all three are built from it.
 */
const history = (operation: string) =>
  ({
    path: `/storemgmttools/${operation}`,
    account: 'storeManagement',
    namespace: '/SupplyChain/InventoryManagement/datatypes/GetPIInfo/1.0/',
    action: `/SupplyChain/InventoryManagement/wsdl/GetPIInfo/1.0//soap11/GetPIInfo/${operation}`,
    gateway: `/${operation}`,
    qualified: 'all',
  }) as const

/**
 * For manual orders, the same `datatypes` value serves as namespace and as action. `as const`
 * keeps the account a literal type instead of widening it to any string.
 */
const manualOrder = (operation: string) =>
  ({
    path: `/mobility/${operation}`,
    account: 'inventory',
    namespace: datatypes(operation),
    action: datatypes(operation),
    gateway: `/${operation}`,
  }) as const

/** `service` is part of the SOAP action. To inactivate an item, it has to name another service. */
const changeActivity = (operation: string, service: string, { user, itemNbr }: ItemOptions) =>
  callStore({
    user,
    path: `/mobility/${operation}`,
    account: 'inventoryStrict',
    service: 'activateAnItem',
    action: `/StoreSystems/StoreServices/wsdl/${service}/1.0//soap11/activateAnItem/${operation}`,
    gateway: `/${operation}`,
    fields: {
      [operation]: { coreInput: input(user, { languageCode: user.language }), item: { itemNbr } },
    },
    changes: true,
  })
