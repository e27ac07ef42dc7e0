/*
 * Changes a store's items: shelf capacity, on-hand quantity, and items that aren't on file yet.
 * For the latter, a caller can ask the head office first, then find a supplier, and create a local
 * item with that supplier's number. Those services build their addresses with `notOnFile` and add
 * their own fields, while the other two spell out the whole call. Creation is a separate function
 * because the lookup services offer it too, with a fixed route.
 */
import { ItemUpdateAdapter, type FoundSuppliers } from '../adapters/item-update'
import { callStore, differs, filled, input, type WrapperOptions } from '../operation'

/** Flags are "Y" or "N". */
export interface LocalItemOptions extends WrapperOptions {
  upcNbr: string
  baseRetail: string
  packCost: string
  whsePackQuantity: string
  /**
   * The `id` of a supplier that `GetSuppliersMobileNofSmart` has found.
   */
  vendorNumber: string
  itemDescription: string
  posDescription: string
  accountingDepartment: string
  orderingDepartment: string
  foodStampFlag: string
  discountFlag: string
  weighFlag: string
  /** The code of the unit of measure, and how many of these units the item has. */
  code: string
  amount: string
}

export const ItemUpdateServicesPublic = {
  // Sends both identifiers if both are given; nothing here picks one. A capacity of 0 goes out as
  // it is. A refusal such as code 424 resolves, so callers have to check the code of the answer.
  UpdateProductLocationCapacity({
    user,
    itemNbr,
    upc,
    shelfCap,
  }: WrapperOptions & { itemNbr?: string; upc?: string | number; shelfCap: string | number }) {
    return callStore({
      user,
      path: '/storemgmttools/UpdateProductLocationCapacity',
      account: 'storeManagement',
      namespace: '/SupplyChain/ProductLocationManagement/datatypes/UpdateProductLocationCapacity/1.0/',
      action:
        '/SupplyChain/ProductLocationManagement/wsdl/UpdateProductLocationCapacity/1.0//soap11/UpdateProductLocationCapacity/UpdateProductLocationCapacity',
      gateway: '/UpdateProductLocationCapacity',
      qualified: 'all',
      fields: {
        UpdateCapacityRequest: {
          ProductLocationCapacity: {
            Item: itemNbr ? { number: itemNbr } : undefined,
            GlobalTradeItem: upc ? { gtin: upc } : undefined,
            UpdateCapacity: { amount: shelfCap },
          },
          User: { credentials: { userID: user.userid }, UserType: { type: '0' } },
        },
      },
      changes: 'UpdateCapacityResponse',
      adapter: ItemUpdateAdapter.adaptUpdateProductLocationCapacity,
    })
  },

  /** Sets the on-hand quantity without a manager's approval. */
  AdjustPIOnHand({ user, itemNbr, qty }: WrapperOptions & { itemNbr: string; qty: number }) {
    // The quantity is the new total, not a difference: with 10 on hand, a `qty` of 0 leaves 0.
    return callStore({
      user,
      path: '/mobility/adjustPIOnHand',
      account: 'inventoryStrict',
      service: 'adjustPIOnHand',
      action: '/StoreSystems/StoreServices/wsdl/adjustPIOnHand//1.0/soap11/adjustPIOnHand',
      gateway: '/adjustPIOnHand',
      qualified: ['itemList', 'items', 'adjustmentType'],
      fields: {
        adjustPIOnHand: {
          coreInput: input(user),
          applicationName: differs({ gateway: '?' }),
          itemList: { items: { item: { itemNbr }, onhandQty: qty, adjustmentType: { typeCode: '2' } } },
        },
      },
      changes: true,
    })
  },

  /** Asks the head office to copy its item into the store's file. */
  HostLookupMobileNofSmart({ user, upcNbr }: WrapperOptions & { upcNbr: string }) {
    // Callers have to read `error.code` even on success: 200 means that the item was added, while
    // 204, 510 and 514 also resolve but add nothing. A blocked department, 518, rejects.
    return callStore({
      ...notOnFile('HostLookupMobileNofSmart'),
      user,
      fields: {
        hostLookupMobileNofSmart: { input: input(user), upcNbr, terminalId: 'Oru App', programId: 'kvse' },
      },
      changes: 'hostLookupMobileNofSmartResponse',
      adapter: ItemUpdateAdapter.adaptHostLookupMobileNofSmart,
    })
  },

  GetSuppliersMobileNofSmart({
    user,
    nameSearchTerm,
    numberSearchTerm,
  }: WrapperOptions & { nameSearchTerm?: string; numberSearchTerm?: string }) {
    // The action begins with a lower-case letter here, unlike the service, so it is passed
    // separately.
    return callStore<FoundSuppliers | undefined>({
      ...notOnFile('GetSuppliersMobileNofSmart', 'getSuppliersMobileNofSmart'),
      user,
      fields: {
        getSuppliersMobileNofSmart: {
          input: input(user),
          ...filled({ nameSearchTerm, numberSearchTerm }),
          completionSuggestion: 'Y',
        },
      },
      reads: true,
      // Undefined if the reply's body is empty, which the result type makes callers handle.
      adapter: (reply) => reply.getSuppliersMobileNofSmartResponse,
    })
  },

  // Passes the options alone, so a stray second argument can't reach `viaGateway`. Leaving that
  // undefined lets `callStore` choose the route.
  CreateItemMobileNofSmart: (options: LocalItemOptions) => createLocalItem(options),

  /** No screen calls this operation. */
  GetUnitsOfMeasureMobileNofSmart({ user }: WrapperOptions) {
    // Both routes take the same content under names that differ in one letter: "UnitsOf" for SOAP,
    // "Unitsof" for the gateway. Each name has a value for its own route only.
    const content = { input: input(user) }
    return callStore<{ UnitsOfMeasure: { UnitOfMeasure: { code: string }[] } } | undefined>({
      ...notOnFile('GetUnitsOfMeasureMobileNofSmart'),
      user,
      fields: {
        getUnitsOfMeasureMobileNofSmart: differs({ soap: content }),
        getUnitsofMeasureMobileNofSmart: differs({ gateway: content }),
      },
      reads: true,
      // The reply is read under the one spelling with a capital "O", whichever route was used.
      adapter: (reply) => reply.getUnitsOfMeasureMobileNofSmartResponse,
    })
  },
}

/**
 * `viaGateway` can only be false or left out, so a caller can rule the gateway out but not force
 * it. The unit's code and amount are split off, since they go into a block of their own. The other
 * fields are copied by name, so further properties of the options don't end up in the request.
 */
export function createLocalItem({ user, code, amount, ...item }: LocalItemOptions, viaGateway?: false) {
  return callStore({
    ...notOnFile('CreateItemMobileNofSmart'),
    viaGateway,
    user,
    qualified: ['nofInformation', 'uomInformation'],
    fields: {
      createItemMobileNofSmart: {
        input: input(user),
        nofInformation: {
          upcNbr: item.upcNbr,
          baseRetail: item.baseRetail,
          packCost: item.packCost,
          whsePackQuantity: item.whsePackQuantity,
          vendorNumber: item.vendorNumber,
          itemDescription: item.itemDescription,
          posDescription: item.posDescription,
          accountingDepartment: item.accountingDepartment,
          orderingDepartment: item.orderingDepartment,
          foodStampFlag: item.foodStampFlag,
          discountFlag: item.discountFlag,
          weighFlag: item.weighFlag,
        },
        uomInformation: { code, amount },
      },
    },
    changes: true,
  })
}

/** The services for items that are not on file share one naming scheme. */
function notOnFile(service: string, action = service) {
  // "HostLookupMobileNofSmart" becomes "hostLookupMobileNofSmart" for the path and the gateway's
  // route, while the service and, by default, the action keep the capital. The name must not be
  // empty, as its first letter is read.
  const operation = service[0].toLowerCase() + service.slice(1)
  return {
    path: `/mobility/${operation}`,
    account: 'inventoryStrict',
    service,
    action: `/StoreSystems/StoreServices/wsdl/${action}//1.0/soap11/${action}`,
    gateway: `/${operation}`,
    application: 'SIT',
  } as const
}
