import type { Store } from '../../store.ts'
import { findItem, type Item } from '../../store/item.ts'
import { Refusal } from '../../types.ts'
import { Failure, storeOperation } from '../operation.ts'

export function itemOf({ items }: Store, code: string): Item {
  const item = findItem(items, code)
  if (!item) throw new Failure(404, 'The item is not on file')
  return item
}

export const operations = [
  storeOperation({
    path: '/mobility/getOruItemInfoForUpc',
    account: 'inventory',
    service: 'GetBinItemInformation',
    action: '/StoreSystems/StoreServices/wsdl/GetBinItemInformation/1.0/getOruItemInfoForUpc',
    request: 'getOruItemInfoForUpcRequest(coreInput upc)',
    gateway: ['ORU', '/getOruItemInfoForUpc'],
    reply: 'getOruItemInfoForUpcResponse',
    answer({ upc }, store) {
      const item = itemOf(store, upc)
      return {
        oruItemInfo: {
          upc: item.upc.padStart(13, '0'),
          itemNbr: item.itemNbr,
          primeItemNbr: item.primeItemNbr,
          primeUpcNbr: item.primeUpcNbr,
          description: item.description,
          acctDeptNbr: item.acctDeptNbr,
          retail: item.retail.toFixed(2),
          casePackQty: item.casePackQty,
          size: item.size,
          color: item.color,
        },
        OnHandQty: quantity(item.onHandQty),
        backRoomQty: quantity(item.backroomQty),
        salesFloorQty: quantity(item.onHandQty - item.backroomQty),
        shelfCapQty: quantity(item.shelfCapacityQty),
      }
    },
  }),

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
      const item = findItem(items, product.globalTradeItem.gtin)
      if (!item) throw new Failure(400, 'The item is not on file')
      return { product: offering(item) }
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
      if (!isInCrossReferenceChain) return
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
      const item = itemOf(store, fields.item.itemNbr ?? fields.item.upcNbr)
      return {
        item: { itemNbr: item.itemNbr, upcNbr: item.upc },
        itemDescription: item.description.padEnd(40),
        ...verdict(fields.applicationName, item),
      }
    },
  }),

  ...[true, false].map((isOnFeature) => {
    const operation = isOnFeature ? 'addItemToFeature' : 'removeItemFromFeature'
    return storeOperation({
      path: `/mobility/${operation}`,
      account: 'inventoryStrict',
      service: 'itemOnFeature',
      action: `/StoreSystems/StoreServices/wsdl/itemOnFeature/1.0//soap11/itemOnFeature/${operation}`,
      request: `${operation}(coreInput item(itemNbr))`,
      gateway: ['ORU', `/${operation}`],
      reply: `${operation}Response`,
      answer: ({ item }, store) => void (itemOf(store, item.itemNbr).isOnFeature = isOnFeature),
    })
  }),
]

const quantity = (amount: number) => ({ quantity: { amount } })
const amount = (value: number) => ({ amount: { value: value.toFixed(2) } })

function offering(item: Item) {
  const profit = (item.retail * item.margin) / 100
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
      totalQuantity: { amount: item.onHandQty, uom: item.uom },
      inventoryUnits: Object.entries(units).map(([state, qty]) => ({ state: { state }, ...quantity(qty) })),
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

/** What each named rule says of an item: whether it holds, or a word of its own. */
const rules: Record<string, (item: Item) => boolean | string> = {
  SW_TOPSTOCK(item) {
    if (item.isRecalled) return 'RECALLED'
    if (item.isNonSellable) return 'NON-SELLABLE'
    if (item.carryOption === 'DELETED') return 'DELETED'
    return item.pendingPickQty ? 'PICK' : 'SCANNED'
  },
  STOCKME: ({ backroomQty }) => (backroomQty ? 'STOCKME' : ''),
  SUPPLIER: ({ inWhseQty }) => inWhseQty > 0,
  BULK_OOS_LABEL: ({ casePackQty }) => casePackQty === 1,
  BAGGED_ITEMS: ({ isVariableWeight }) => isVariableWeight,
}

function verdict(name: string, item: Item) {
  const rule = rules[name]
  if (!rule) throw new Refusal(`There is no rule ${name}`)
  const said = rule(item)
  return typeof said === 'string'
    ? { evaluationResult: said !== '', message: `${said}   ` }
    : { evaluationResult: said }
}
