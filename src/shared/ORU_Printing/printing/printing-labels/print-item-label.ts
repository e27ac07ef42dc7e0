import type { LabelFormatEntry } from '@/back-end/adapters/printer'
import { LoggingServices } from '@/back-end/operations/logging'
import { PrinterServicesPublic, type ShelfLabelPrintRequest } from '@/back-end/operations/printer'
import { user } from '@/core/user'
import { isShelfLabel } from './labels'
import { announced, log, tellOutcome, tellUnprinted, type PrintResultMessage } from './outcome'
import { getCurrentSettings, offerPrinter } from './printer-settings'

export interface ItemPrint {
  /** Where the item stands on the shelf, as in "0092-0001-0003": a shelf label is printed for each place. */
  places?: readonly string[]
  /** The label of a supplier's item. */
  shouldPrintQRB?: boolean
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
