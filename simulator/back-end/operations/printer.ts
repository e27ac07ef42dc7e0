/*
 * Answers requests for label formats and for printing item, bin and weight labels. Nothing is
 * printed or recorded here: a print request is checked against the store and either passes without
 * a result or throws a Failure. The printer is checked first, so a wrong printer is reported
 * before a wrong item, place or quantity. The label operations are built from one shared
 * description and vary in path, program field and gateway.
 */
import type { Store } from '../../store.ts'
import { findItem } from '../../store/item.ts'
import { itemOf } from '../known.ts'
import { Failure, storeOperation } from '../operation.ts'
import type { Fields } from '../shape.ts'

const label =
  'Label(Item(number)? GlobalTradeItem(gtin)? LabelFormat(code description? TemplateSwitch?) Quantity(amount) ModularCategory(number Modular(modularSection(id modularPosition(sequenceNumber))))?)*'

/**
 * The program text lands right behind userID in the credentials, so each caller decides what else
 * is expected there.
 */
const printLabelRequest = (program: string) =>
  `printLabelRequest(${label} MobileDevice(id) User(credentials(userID ${program}) UserType(type)) Printer(id) Location(language(code)))`

const printLabel = {
  path: '/storemgmttools/printLabel',
  account: 'storeManagement',
  namespace: '/DemandChain/StoreOperations/datatypes/PrintLabel/1.0/',
  action: '/DemandChain/StoreOperations/wsdl/PrintLabel/1.0/',
  qualified: 'all',
  headers: { 'KVT-SVC-VERSION': '2' },
  answer({ Label, Printer }: Fields, store: Store) {
    checkPrinter(store, Printer.id)
    // One bad label fails the whole request, even if those before it were fine.
    for (const { Item, GlobalTradeItem, Quantity } of Label as Fields[]) {
      // Called only for its failure on an item it can't find, as the result is not used. The item
      // number goes before the GTIN.
      itemOf(store, Item?.number ?? GlobalTradeItem?.gtin)
      checkQuantity(Quantity.amount)
    }
  },
} as const

/**
 * Kept as a constant because two operations use it, under paths that differ only in the case of a
 * letter.
 */
const printItemLabel = {
  ...printLabel,
  toldBy: 'PgmName',
  request: printLabelRequest('PgmName'),
  gateway: ['LABELS', '/printLabel'],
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
      // The item is only checked. The formats returned are the same for every item.
      if (itemNbr) itemOf(store, itemNbr)
      // Moves the flat printer field into a nested Printer with an id and passes all other fields
      // on unchanged.
      const LabelFormat = store.labelFormats.map(({ printer, ...format }) => ({
        ...format,
        Printer: { id: printer },
      }))
      return { LabelFormats: { LabelFormat } }
    },
  }),

  storeOperation(printItemLabel),
  storeOperation({ ...printItemLabel, path: '/storemgmttools/PrintLabel' }),

  // The signs of a club, which the gateway doesn't print.
  storeOperation({ ...printLabel, request: printLabelRequest('') }),

  storeOperation({
    path: '/mobility/PrintBinLabel',
    account: 'storeTouringStrict',
    service: 'PrintBinLabel',
    action: '/DemandChain/StoreOperations/wsdl/PrintBinLabel/1.0/',
    request: 'PrintBinLabel(input bin(SGLN) macAddress deviceId labelsToPrint)',
    gateway: ['ORU', '/printBinLabel'],
    answer({ bin, macAddress }, store) {
      checkPrinter(store, macAddress)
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
    answer({ VMLItem, priceChangeQty, printerMACAddress }, store) {
      checkPrinter(store, printerMACAddress)
      itemOf(store, VMLItem.itemNbr)
      // Written as a negated comparison so that text which is no number fails too: 'abc' becomes
      // NaN, and NaN > 0 is false. Fractions such as 0.5 pass.
      if (!(Number(priceChangeQty) > 0)) throw new Failure(400, 'That is no weight')
    },
  }),
]

/** Accepts everything as a printer except the barcode of an item, which associates scan by mistake. */
export function checkPrinter({ items }: Store, printer: string) {
  // A missing printer fails in the same way as a scanned item.
  if (!printer || findItem(items, printer)) throw new Failure(500, 'Printer not attached/Invalid MacId.')
}

export function checkPlace(isKnown: boolean) {
  if (!isKnown) throw new Failure(404, 'There is no such place')
}

export function checkQuantity(quantity: string) {
  // Takes whole numbers from 1 without leading zeros: '1' and '25' pass, while '0', '05' and '1.5'
  // fail.
  if (!/^[1-9]\d*$/.test(quantity)) throw new Failure(400, 'That is no quantity of labels')
}
