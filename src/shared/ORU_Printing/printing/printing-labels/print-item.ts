import type { LabelFormatEntry } from '@/back-end/adapters/printer'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { LoggingServices } from '@/back-end/operations/logging'
import { PrinterServicesPublic, type ShelfLabelPrintRequest } from '@/back-end/operations/printer'
import { $oruLoading } from '@/core/overlays/loading'
import { $stateLoader } from '@/core/screens/state-loader'
import { user } from '@/core/user'
import { loggedTogether } from '@/kit/ask-back-end'
import { isShelfLabel, offerPlaces, WEIGHED, type LabelledItem } from './labels'
import { multiLabelPrinting } from './multi-label'
import { announced, log, tellOutcome, tellUnprinted, type PrintResultMessage } from './outcome'
import { getCurrentSettings, offerPrinter } from './printer-settings'

interface ItemPrint {
  /** Where the item stands on the shelf, as in "0092-0001-0003": a shelf label is printed for each place. */
  places?: readonly string[]
  /** The label of a supplier's item. */
  shouldPrintQRB?: boolean
}

/**
 * Prints the chosen label of an item, and resolves once it is printed. Given the item's record, some labels ask first
 * how many are wanted, or which package is meant. Shelf labels without places are printed for every place that the item
 * has.
 */
export async function printItem(
  itemNbr: string,
  { itemInfo, places, shouldPrintQRB }: ItemPrint & { itemInfo?: LabelledItem } = {},
) {
  const { printer, labelType: code, description } = getCurrentSettings()
  if (!printer) return
  const label = { code, description }
  if (itemInfo && code === WEIGHED) return void $stateLoader.go('vml-item-reprint', { itemNbr })
  if (itemInfo && (code === 'm' || description === '1x1LABEL'))
    return void multiLabelPrinting(label, itemInfo)
  // The associate stays signed in until the label is sent.
  const wanted = places ?? (isShelfLabel(code) ? await $oruLoading.quietly(findPlaces(itemNbr)) : [])
  // By now the associate may be linking another printer.
  await printItemLabel(itemNbr, label, { places: wanted, shouldPrintQRB, printer })
}

interface LabelPrint extends ItemPrint {
  /** How many, unless each label names a place. */
  quantity?: number
  /** The linked printer, unless told otherwise. */
  printer?: string
  /** The caller says what was printed. */
  isToldByCaller?: boolean
}

/**
 * Prints a label of any type, and answers whether that went well. It is told by toast, by the event "labelPrinted"
 * and on the bus, too.
 */
export async function printItemLabel(
  itemNbr: string,
  { code, description }: LabelFormatEntry,
  {
    places = [],
    quantity = 1,
    shouldPrintQRB,
    printer = getCurrentSettings().printer,
    isToldByCaller,
  }: LabelPrint = {},
): Promise<boolean> {
  const serviceSession = LoggingServices.StartSession()
  const label = { itemNbr, code, description, printer }

  const send = (details: LabelDetails, modular?: PrintResultMessage['modular'], place = '') => {
    const options = { user: user.getUser(), ...label, ...details }
    const print = serviceSession.callService(PrinterServicesPublic.printShelfLabel, options)
    log({ ...label, ...details }, serviceSession)
    const message = { printer: getCurrentSettings(), item: { itemNbr }, modular, serviceSession }
    return { name: `${description} ${itemNbr} ${place}`.trim(), print, announce: announced(message) }
  }

  const prints =
    isShelfLabel(code) && places.length
      ? places.map((place) => {
          const [modularCategory = '', modularSection = '', modularPosition = ''] = place.split('-')
          const details = { ModularCategory: modularCategory, modularSection, modularPosition, labelQty: 1 }
          return send(details, { modularCategory, modularSection, modularPosition }, place)
        })
      : [send({ labelQty: quantity, shouldPrintQRB })]
  offerPrinter(printer)
  return isToldByCaller ? tellUnprinted(prints) : tellOutcome(prints)
}

type LabelDetails = Omit<
  ShelfLabelPrintRequest,
  'user' | 'itemNbr' | 'upc' | 'code' | 'description' | 'printer'
>

/** Without an answer the label names no place. */
export async function findPlaces(itemNbr: string): Promise<string[]> {
  const asked = { itemNbr, allLocations: true }
  const call = loggedTogether('Printing', asked)
  try {
    const { modular } = await call(ItemLookupServicesPublic.GetProductLocations, { ...asked, forApp: true })
    return offerPlaces(itemNbr, modular)
  } catch {
    return []
  }
}
