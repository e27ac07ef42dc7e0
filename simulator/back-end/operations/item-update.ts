/*
 * Answers requests that look up an unknown item, put it on file and set its shelf capacity or
 * on-hand count. Every entry pairs the shape of a request with an answer function, which takes the
 * named fields and the store. Answers that change something write straight into the store's own
 * objects, so a later request sees the result. The entries for items not on file share their
 * addresses through one helper. Creating an item checks its supplier and department against the
 * same store lists.
 */
import { findItem, newItem } from '../../store/item.ts'
import { Refusal } from '../../types.ts'
import { itemOf } from '../known.ts'
import { Failure, storeOperation } from '../operation.ts'

/** The back end accepts no larger shelf capacity. */
const MOST_ON_A_SHELF = 5000

/** What the services for items that are not on file have in common. */
function notOnFile(service: string, action = service) {
  // Only the first letter changes: "HostLookupMobileNofSmart" gives the path
  // "/mobility/hostLookupMobileNofSmart" and the reply "hostLookupMobileNofSmartResponse", while
  // the action keeps the capital unless a second argument replaces it. Callers spread the result
  // first, so a key listed after it wins, as `reply: undefined` does for createItem.
  const operation = service[0]!.toLowerCase() + service.slice(1)
  return {
    path: `/mobility/${operation}`,
    account: 'inventoryStrict',
    service,
    action: `/StoreSystems/StoreServices/wsdl/${action}//1.0/soap11/${action}`,
    gateway: ['SIT', `/${operation}`],
    reply: `${operation}Response`,
  } as const
}

/**
 * Spliced into the createItem request. The answer reads these names from the parsed fields, so a
 * rename here must be made there too.
 */
const fields =
  'upcNbr baseRetail packCost whsePackQuantity vendorNumber itemDescription posDescription accountingDepartment orderingDepartment foodStampFlag discountFlag weighFlag'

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
      // The item number wins. The GTIN counts only when no number was sent.
      const item = itemOf(store, Item?.number ?? GlobalTradeItem?.gtin)
      const capacity = Number(UpdateCapacity.amount)
      // The server marks this refusal as no error. Only the code tells.
      if (capacity > MOST_ON_A_SHELF) return { ResponseMessage: { isError: 'false', code: '424' } }
      // A capacity of 5000 gets here, while 5001 has already returned and left the old figure in
      // place.
      item.shelfCapacityQty = capacity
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
    answer({ itemList: { items } }, store) {
      // The quantity replaces the figure on file: with 12 on hand, an onhandQty of 5 leaves 5, not
      // 17.
      itemOf(store, items.item.itemNbr).onHandQty = Number(items.onhandQty)
    },
  }),

  storeOperation({
    ...notOnFile('HostLookupMobileNofSmart'),
    isWrapped: true,
    request: 'hostLookupMobileNofSmart(input upcNbr terminalId programId)',
    answer({ upcNbr }, { headOffice, items }) {
      // Comparing as numbers makes leading zeros irrelevant, so "0012" finds "12".
      const answer = headOffice.find(({ upc }) => Number(upc) === Number(upcNbr))
      // These two codes end the lookup before anything is put on file.
      if (answer?.code === '513' || answer?.code === '518') throw new Failure(answer.code, answer.hint)
      // The lookup itself files the item, and the findItem check keeps a second lookup from adding
      // it twice.
      if (answer?.item && !findItem(items, upcNbr)) items.push(answer.item)
      // A UPC that head office does not list is a normal reply with code 510, not a Failure.
      return { error: { code: answer?.code ?? '510' } }
    },
  }),

  storeOperation({
    ...notOnFile('GetSuppliersMobileNofSmart', 'getSuppliersMobileNofSmart'),
    request: 'getSuppliersMobileNofSmart(input nameSearchTerm? numberSearchTerm? completionSuggestion)',
    // A missing term defaults to the empty string, which every name includes and every id starts
    // with, so it narrows nothing. When both are given, both must match: the number "12" finds id
    // "1234" but not "512".
    answer({ nameSearchTerm = '', numberSearchTerm = '' }, { suppliers }) {
      const found = suppliers.filter(
        ({ id, name }) => name.includes(nameSearchTerm) && id.startsWith(numberSearchTerm),
      )
      return found.length ? { Suppliers: { Supplier: found } } : {}
    },
  }),

  storeOperation({
    ...notOnFile('CreateItemMobileNofSmart'),
    reply: undefined,
    request: `createItemMobileNofSmart(input nofInformation(${fields}) uomInformation(code amount))`,
    qualified: ['nofInformation', 'uomInformation'],
    // Every check comes before the push, so a rejected request leaves the store as it was.
    answer({ nofInformation: item, uomInformation }, { items, suppliers, departments }) {
      const flags = [item.foodStampFlag, item.discountFlag, item.weighFlag]
      if (flags.some((flag) => !/^[YN]$/.test(flag))) throw new Refusal('A flag is "Y" or "N"')
      for (const name of ['baseRetail', 'packCost', 'whsePackQuantity']) {
        // Takes "3" and "3.50" but not "", ".5", "-1" or "1e3", so the conversions below never
        // meet text that is no number.
        if (!/^\d+(\.\d+)?$/.test(item[name])) throw new Refusal(`${name} is no number: "${item[name]}"`)
      }
      if (!suppliers.some(({ id }) => id === item.vendorNumber))
        throw new Failure(404, 'There is no such supplier')
      if (!departments.some(({ number }) => number === item.accountingDepartment))
        throw new Failure(404, 'There is no such department')
      if (findItem(items, item.upcNbr)) throw new Failure(409, 'The item is on file')
      items.push(
        newItem({
          upc: item.upcNbr,
          description: item.itemDescription,
          acctDeptNbr: item.accountingDepartment,
          retail: Number(item.baseRetail),
          casePackQty: Number(item.whsePackQuantity),
          isVariableWeight: item.weighFlag === 'Y',
          uom: uomInformation.code,
        }),
      )
    },
  }),

  storeOperation({
    ...notOnFile('GetUnitsOfMeasureMobileNofSmart'),
    request: 'getUnitsOfMeasureMobileNofSmart(input)',
    gatewayRequest: 'getUnitsofMeasureMobileNofSmart(input)',
    // The list is fixed and needs nothing from the store. The gateway's request name differs from
    // the direct one only in its small "of".
    answer: () => ({
      UnitsOfMeasure: {
        UnitOfMeasure: [{ code: 'EA' }, { code: 'LB' }, { code: 'OZ' }],
      },
    }),
  }),
]
