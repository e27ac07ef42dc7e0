/*
 * Answers requests for label formats and for printing labels of items, bins, weighed goods,
 * pallets and sales floor locations. The print operations change nothing in the store. They check
 * the printer, then the thing to be labelled, then the quantity where one is checked, and the
 * first check that fails decides which Failure the caller sees. Passing all checks is the success,
 * and no content is returned for it.
 */
import type { Store } from '../../store.ts'
import { findItem } from '../../store/item.ts'
import { placeOf } from '../../store/sales-floor.ts'
import { Failure, storeOperation } from '../operation.ts'
import type { Fields } from '../shape.ts'
import { aisleOperationWithInput } from './aisle-operation.ts'
import { itemOf } from './item-lookup.ts'

const label =
  'Label(Item(number)? GlobalTradeItem(gtin)? LabelFormat(code description? TemplateSwitch?) Quantity(amount) ModularCategory(number Modular(modularSection(id modularPosition(sequenceNumber))))?)*'

/**
 * Builds the request description around the shared label part. The argument is placed behind
 * userID, which lets the two label operations differ in their credentials alone.
 */
const printLabelRequest = (program: string) =>
  `printLabelRequest(${label} MobileDevice(id) User(credentials(userID ${program}) UserType(type)) Printer(id) Location(language(code)))`

/**
 * Holds what both label operations have in common, including the answer. Each one adds its own
 * request, and the one for items also a gateway.
 */
const printLabel = {
  path: '/storemgmttools/printLabel',
  account: 'storeManagement',
  namespace: '/DemandChain/StoreOperations/datatypes/PrintLabel/1.0/',
  action: '/DemandChain/StoreOperations/wsdl/PrintLabel/1.0/',
  qualified: 'all',
  headers: { 'KVT-SVC-VERSION': '2' },
  reply: 'printLabelResponse',
  answer({ Label, Printer }: Fields, store: Store) {
    checkPrinter(store, Printer.id)
    // The labels are checked in order, and the first one with an unknown item or a bad quantity
    // ends the request.
    for (const { Item, GlobalTradeItem, Quantity } of Label as Fields[]) {
      // Only the failure of the lookup matters here. The GTIN is used if the label has no item
      // number.
      itemOf(store, Item?.number ?? GlobalTradeItem?.gtin)
      checkQuantity(Quantity.amount)
    }
  },
} as const

export const operations = [
  storeOperation({
    path: '/storemgmttools/getLabelFormats',
    account: 'storeManagement',
    namespace: '/DemandChain/StoreOperations/datatypes/GetLabelFormats/1.0/',
    action: '/DemandChain/StoreOperations/wsdl/GetLabelFormats/1.0/',
    request: 'getLabelFormatsRequest(Credentials(userID) itemNbr? Printer(id))',
    qualified: 'all',
    gateway: ['ORU', '/getLabelFormats'],
    reply: 'getLabelFormatsResponse',
    answer: ({ itemNbr }, store) => {
      // The item number is optional and does not narrow the list. It only has to belong to an item
      // if it is given.
      if (itemNbr) itemOf(store, itemNbr)
      // Takes printer out of each format and returns it as Printer.id, with the remaining fields
      // untouched. The store's own formats are not changed, since each result is a new object.
      const LabelFormat = store.labelFormats.map(({ printer, ...format }) => ({
        ...format,
        Printer: { id: printer },
      }))
      return { LabelFormats: { LabelFormat } }
    },
  }),

  storeOperation({
    ...printLabel,
    toldBy: 'PgmName',
    request: printLabelRequest('PgmName'),
    gateway: ['LABELS', '/printLabel'],
  }),

  // The signs of a club, which has one server for them.
  storeOperation({ ...printLabel, request: printLabelRequest('') }),

  storeOperation({
    path: '/mobility/PrintBinLabel',
    account: 'storeTouringStrict',
    service: 'PrintBinLabel',
    action: '/DemandChain/StoreOperations/wsdl/PrintBinLabel/1.0/',
    request: 'PrintBinLabel(input bin(SGLN) macAddress deviceId labelsToPrint)',
    gateway: ['ORU', '/printBinLabel'],
    reply: 'PrintBinLabelResponse',
    answer({ bin, macAddress }, store) {
      checkPrinter(store, macAddress)
      // The bin must match by its full SGLN.
      checkPlace(store.bins.some(({ sgln }) => sgln === bin.SGLN))
    },
  }),

  storeOperation({
    path: '/mobility/printVMLItem',
    account: 'inventoryStrict',
    service: 'printVMLItem',
    action: '/StoreSystems/StoreServices/datatypes/printVMLItem/1.0/',
    request: 'printVMLItem(coreInput VMLItem(itemNbr upcNbr priceChangeId) priceChangeQty printerMACAddress)',
    qualified: ['VMLItem/priceChangeId'],
    reply: 'printVMLItemResponse',
    answer({ VMLItem, priceChangeQty, printerMACAddress }, store) {
      checkPrinter(store, printerMACAddress)
      itemOf(store, VMLItem.itemNbr)
      // The quantity is a weight here, so fractions are fine and checkQuantity would be too
      // strict: 0.75 passes. Zero, negative values and text that gives NaN all fail the
      // comparison.
      if (!(Number(priceChangeQty) > 0)) throw new Failure(400, 'That is no weight')
    },
  }),

  storeOperation({
    path: '/backroom/printLabelsForPallet',
    account: 'backroom',
    service: 'printLabelsForPallet',
    action: '/StoreSystems/StoreServices/datatypes/printLabelsForPallet/1.0/',
    request: 'printLabelsForPallet(input palletId macAddress labelsToPrint)',
    gateway: ['AL', '/PrintLabelsForPallet'],
    gatewayRequest: 'PrintLabelsForPallet(input palletId macAddress labelsToPrint)',
    reply: 'printLabelsForPalletResponse',
    answer({ palletId, macAddress, labelsToPrint }, store) {
      checkPrinter(store, macAddress)
      // The id is compared as it comes, so it must be written exactly like the one in the store,
      // leading zeros included.
      checkPlace(store.pallets.some(({ id }) => id === palletId))
      checkQuantity(labelsToPrint)
    },
  }),

  aisleOperationWithInput('printLabelsForLocation', {
    request: 'location(locationId? zoneName? aisleName? sectionName?) macAddress qtyOfLabels',
    answer({ location, macAddress, qtyOfLabels }, store) {
      checkPrinter(store, macAddress)
      const { locationId: id, zoneName, aisleName, sectionName } = location
      // All three names have to match the same section. A zone and aisle alone don't describe a
      // place to print for.
      const isNamed = store.sections.some(
        ({ zone, aisle, section }) => zone === zoneName && aisle === aisleName && section === sectionName,
      )
      // If there is an id, it alone decides and the names are ignored. It may be the id of a place
      // known to placeOf or the SGLN of a section. Only without an id does the match by names
      // count.
      checkPlace(id ? !!placeOf(store, id) || store.sections.some(({ sgln }) => sgln === id) : isNamed)
      checkQuantity(qtyOfLabels)
    },
  }),
]

/** Any printer will do. What an associate links by mistake is mostly an item. */
export function checkPrinter({ items }: Store, printer: string) {
  // An empty printer is refused along with anything findItem recognizes as an item. Other text is
  // accepted, so no list of printers has to be kept.
  if (!printer || findItem(items, printer)) throw new Failure(500, 'Printer not attached/Invalid MacId.')
}

/**
 * Takes the outcome of a lookup rather than an id, because bins, pallets and sections are each
 * searched in their own way but fail alike.
 */
function checkPlace(isKnown: boolean) {
  if (!isKnown) throw new Failure(404, 'There is no such place')
}

function checkQuantity(quantity: string) {
  // The quantity is checked as text. '12' passes, but '0', '-1', '007' and '2.0' do not.
  if (!/^[1-9]\d*$/.test(quantity)) throw new Failure(400, 'That is no quantity of labels')
}
