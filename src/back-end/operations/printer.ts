import { appScope } from '@/core/app-scope'
import { screens } from '@/core/screens/screens'
import type { UserDetails } from '@/core/user'
import {
  labelsIn,
  PrinterAdapterPublic,
  type LabelFormatEntry,
  type TallisLabelFormats,
} from '../adapters/printer'
import { oncePerStore } from '../once-per-store'
import { callStore, datatypes, differs, input, type FieldValue, type WrapperOptions } from '../operation'
import { wasCancelled } from '../service-error'
import { ItemLookupServicesPublic } from './item-lookup'
import { LoggingServices } from './logging'

/** Selects an item by its number, or by its UPC if there is none. */
interface LabelledItem extends WrapperOptions {
  itemNbr?: string
  upc?: string | number
}

export interface ShelfLabelPrintRequest extends LabelledItem {
  code: string
  description?: string
  /** The printer's MAC address. */
  printer: string
  labelQty: number
  /** The place on the shelf. It is only sent if all three fields are known. */
  ModularCategory?: string
  modularSection?: string
  modularPosition?: string
  /** Prints the label for a supplier's item, whatever the rules say. */
  shouldPrintQRB?: boolean
}

interface SignType {
  code: string
  desc: string
}

/** One of a club's signs. */
export interface SignItem {
  itemNbr: string
  itemDesc: string
  itemUPC: string
  signType: SignType
  qty: number
}

/** Operations that print labels and signs. A print counts as done once the store's server has accepted it. */
export const PrinterServicesPublic = {
  /** Lists the labels that the store can print. In a club, the signs depend on the item. */
  GetLabelFormats({ user, itemNbr }: WrapperOptions & { itemNbr?: string }) {
    const isTallis = appScope.isKorvoOrTallis === 'Tallis'
    const ask = () =>
      callStore<LabelFormatEntry[] | TallisLabelFormats>({
        user,
        path: '/storemgmttools/getLabelFormats',
        account: 'storeManagement',
        namespace: '/DemandChain/StoreOperations/datatypes/GetLabelFormats/1.0/',
        action: '/DemandChain/StoreOperations/wsdl/GetLabelFormats/1.0/',
        gateway: '/getLabelFormats',
        qualified: 'all',
        fields: {
          getLabelFormatsRequest: {
            Credentials: { userID: user.userid },
            itemNbr: (isTallis && itemNbr) || undefined,
            Printer: { id: '123' },
          },
        },
        reads: 'getLabelFormatsResponse',
        adapter: isTallis
          ? PrinterAdapterPublic.adaptGetLabelFormatsForTallis
          : PrinterAdapterPublic.adaptGetLabelFormats,
      })
    return isTallis ? ask() : oncePerStore('labelFormats', user, ask)
  },

  async printShelfLabel(request: ShelfLabelPrintRequest) {
    const { user, itemNbr, upc, code, description, printer, labelQty, shouldPrintQRB } = request
    const PgmName = programName()
    const TemplateSwitch = shouldPrintQRB
      ? 'QRB'
      : await PrinterServicesPublic.prePrintInventoryLogic({ user, itemNbr, upc, description })
    const label = {
      Item: itemNbr ? { number: itemNbr } : undefined,
      GlobalTradeItem: !itemNbr && upc ? { gtin: upc } : undefined,
      LabelFormat: {
        code,
        description: differs({ soap: description ?? '', gateway: description }),
        TemplateSwitch,
      },
      Quantity: { amount: labelQty },
      ModularCategory: placeOnShelf(request),
    }
    const fields = printLabelRequest(user, { label, device: printer, printer, PgmName })
    return callStore({ ...printItemLabel, user, fields })
  },

  /** Prints one label by the code of its format. No screen calls this method. */
  async PrintLabel({
    user,
    itemNbr,
    upc,
    labelType,
    printer,
  }: WrapperOptions & { itemNbr: string; upc?: string; labelType: string; printer: string }) {
    const PgmName = programName()
    const formats = labelsIn(await PrinterServicesPublic.GetLabelFormats({ user, itemNbr }))
    const format = formats.find(({ code }) => code === labelType)
    if (!format) throw new Error(`the store has no label "${labelType}"`)
    const { code, description } = format
    const TemplateSwitch = await PrinterServicesPublic.prePrintInventoryLogic({
      user,
      itemNbr,
      upc,
      description,
    })
    const label = {
      Item: { number: itemNbr },
      LabelFormat: { code, description, TemplateSwitch },
      Quantity: { amount: '1' },
    }
    const fields = printLabelRequest(user, { label, device: printer, printer, PgmName })
    return callStore({ ...printItemLabel, path: '/storemgmttools/PrintLabel', user, fields })
  },

  /**
   * Chooses the template of an inventory label. It depends on whether a supplier or the store keeps the item in
   * stock. If the rules don't answer, the label gets a default template. If the associate cancels, nothing is
   * printed.
   */
  async prePrintInventoryLogic({
    user,
    itemNbr,
    upc,
    description,
  }: LabelledItem & { description?: string }): Promise<'QRB' | 'SM' | 'R' | undefined> {
    if (description !== 'INVENTORY') return
    const session = LoggingServices.StartSession()
    const evaluate = (applicationName: string) =>
      session.callService(ItemLookupServicesPublic.EvaluateOruRule, {
        user,
        itemNbr,
        upc,
        applicationName,
        forApp: true,
      })
    try {
      const supplier = await evaluate('SUPPLIER').catch(failIfCancelled)
      if (supplier?.evaluationResult === 'true') return 'QRB'
      const stock = await evaluate('STOCKME').catch(() => undefined)
      return stock?.message === 'STOCKME' ? 'SM' : 'R'
    } finally {
      const rules = { applicationNameFirst: 'SUPPLIER', applicationNameSecond: 'STOCKME' }
      LoggingServices.LogEvent({ appSection: 'Printing Service Public', upc, itemNbr, ...rules }, session)
    }
  },

  PrintBinLabel({ user, SGLN, printer }: WrapperOptions & { SGLN: string; printer: string }) {
    return callStore({
      user,
      path: '/mobility/PrintBinLabel',
      account: 'storeTouringStrict',
      service: 'PrintBinLabel',
      action: '/DemandChain/StoreOperations/wsdl/PrintBinLabel/1.0/',
      gateway: '/printBinLabel',
      fields: {
        PrintBinLabel: {
          input: input(user, { languageCode: user.language }),
          bin: { SGLN },
          macAddress: printer,
          deviceId: user.deviceId,
          labelsToPrint: '1',
        },
      },
      changes: true,
    })
  },

  /** Prints a club's signs. Every device calls the store's server. The printer "0" is the laser printer. */
  PrintLabelTallis({ user, items, printerMac }: WrapperOptions & { items: SignItem[]; printerMac: string }) {
    const label = items.map(({ itemNbr, signType, qty }) => ({
      Item: { number: itemNbr },
      LabelFormat: { code: signType.code, description: signType.desc },
      Quantity: { amount: qty },
    }))
    const fields = printLabelRequest(user, { label, device: 'MC-40', printer: printerMac })
    return callStore({ ...printLabel, user, fields })
  },

  /** Prints the price label of a weighed package. Every device calls the store's server. */
  PrintVmlItem({
    user,
    ...label
  }: WrapperOptions & {
    itemNumber: string
    upc: string
    priceChangeId: string
    priceChangeQuantity: number
    printerMacAdress: string
  }) {
    return callStore({
      user,
      path: '/mobility/printVMLItem',
      account: 'inventoryStrict',
      service: 'printVMLItem',
      action: datatypes('printVMLItem'),
      fields: {
        printVMLItem: {
          coreInput: input(user),
          // The server expects the namespace on the last field only.
          VMLItem: { itemNbr: label.itemNumber, upcNbr: label.upc, 'ns:priceChangeId': label.priceChangeId },
          priceChangeQty: label.priceChangeQuantity,
          printerMACAddress: label.printerMacAdress,
        },
      },
      changes: true,
    })
  },
}

const printLabel = {
  path: '/storemgmttools/printLabel',
  account: 'storeManagement',
  namespace: '/DemandChain/StoreOperations/datatypes/PrintLabel/1.0/',
  action: '/DemandChain/StoreOperations/wsdl/PrintLabel/1.0/',
  qualified: 'all',
  headers: { 'KVT-SVC-VERSION': '2' },
  changes: true,
} as const

const printItemLabel = { ...printLabel, gateway: '/printLabel', application: 'LABELS' } as const

interface Print {
  label: FieldValue
  device: string
  printer: string
  PgmName?: string
}

const printLabelRequest = (
  { userid, language }: UserDetails,
  { label, device, printer, PgmName }: Print,
) => ({
  printLabelRequest: {
    Label: label,
    MobileDevice: { id: device },
    User: { credentials: { userID: userid, PgmName }, UserType: { type: '0' } },
    Printer: { id: printer },
    Location: { language: { code: language } },
  },
})

function placeOnShelf({ ModularCategory, modularSection, modularPosition }: ShelfLabelPrintRequest) {
  if (!ModularCategory || !modularSection || !modularPosition) return
  const position = { sequenceNumber: modularPosition }
  return {
    number: ModularCategory,
    Modular: { modularSection: { id: modularSection, modularPosition: position } },
  }
}

/** These screens print on behalf of the screen behind them. */
const forOthers = ['printer-setup', 'print-mod-label']

/** The name of the screen for which a label is printed. */
const programName = () =>
  (forOthers.includes(screens.front?.state ?? '') ? screens.behind : screens.front)?.state ?? ''

function failIfCancelled(failure: unknown) {
  if (wasCancelled(failure)) throw failure
}
