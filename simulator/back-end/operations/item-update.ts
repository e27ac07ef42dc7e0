import { storeOperation } from '../operation.ts'
import { itemOf } from './item-lookup.ts'

/** No shelf holds more of one item. */
const MOST_ON_A_SHELF = 5000

export const operations = [
  storeOperation({
    path: '/storemgmttools/UpdateProductLocationCapacity',
    account: 'storeManagement',
    namespace: '/SupplyChain/ProductLocationManagement/datatypes/UpdateProductLocationCapacity/1.0/',
    action:
      '/SupplyChain/ProductLocationManagement/wsdl/UpdateProductLocationCapacity/1.0//soap11/UpdateProductLocationCapacity/UpdateProductLocationCapacity',
    request:
      'UpdateCapacityRequest(ProductLocationCapacity(Item(number)? GlobalTradeItem(gtin)? UpdateCapacity(amount)) User(credentials(userID) UserType(type)))',
    qualified: 'all',
    gateway: ['ORU', '/UpdateProductLocationCapacity'],
    reply: 'UpdateCapacityResponse',
    answer({ ProductLocationCapacity: { Item, GlobalTradeItem, UpdateCapacity } }, store) {
      const item = itemOf(store, Item?.number ?? GlobalTradeItem?.gtin)
      const capacity = Number(UpdateCapacity.amount)
      if (capacity > MOST_ON_A_SHELF) return message('424', 'The capacity exceeds the maximum')
      item.shelfCapacityQty = capacity
      return message('200', 'Success')
    },
  }),

  storeOperation({
    path: '/mobility/adjustPIOnHand',
    account: 'inventoryStrict',
    service: 'adjustPIOnHand',
    action: '/StoreSystems/StoreServices/wsdl/adjustPIOnHand//1.0/soap11/adjustPIOnHand',
    request: 'adjustPIOnHand(coreInput itemList(items(item(itemNbr) onhandQty adjustmentType(typeCode))))',
    gatewayRequest:
      'adjustPIOnHand(coreInput applicationName itemList(items(item(itemNbr) onhandQty adjustmentType(typeCode))))',
    qualified: ['itemList', 'items', 'adjustmentType'],
    gateway: ['ORU', '/adjustPIOnHand'],
    reply: 'adjustPIOnHandResponse',
    answer({ itemList: { items } }, store) {
      itemOf(store, items.item.itemNbr).onHandQty = Number(items.onhandQty)
    },
  }),
]

/** The message says itself that it is no error, whatever its code. */
const message = (code: string, description: string) => ({
  ResponseMessage: { isError: 'false', code, description },
})
