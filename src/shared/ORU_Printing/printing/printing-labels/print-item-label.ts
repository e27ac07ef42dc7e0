import type { LabelFormatEntry } from '@/back-end/adapters/printer'
import { LoggingServices } from '@/back-end/operations/logging'
import { PrinterServicesPublic, type ShelfLabelPrintRequest } from '@/back-end/operations/printer'
import { user } from '@/core/user'
import { isShelfLabel } from './labels'
import { announced, log, tellOutcome, tellUnprinted, type PrintResultMessage } from './outcome'
import { getCurrentSettings, offerPrinter } from './printer-settings'

interface LabelPrint {
  /** The item's places on the shelf, as in "0092-0001-0003". A shelf label is printed for each. */
  places?: readonly string[]
  /** Prints the label for a supplier's item. */
  shouldPrintQRB?: boolean
  /** The number of labels. Shelf labels with places ignore it: they are printed once for each place. */
  quantity?: number
  /** The default is the linked printer. */
  printer?: string
  /** The caller tells the associate about a success. */
  isToldByCaller?: boolean
}

/**
 * Prints a label of any type. Resolves to true if it was printed. Also tells the associate, the screens and the bus.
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
  offerPrinter(getCurrentSettings().printer)
  return isToldByCaller ? tellUnprinted(prints) : tellOutcome(prints)
}

type LabelDetails = Omit<
  ShelfLabelPrintRequest,
  'user' | 'itemNbr' | 'upc' | 'code' | 'description' | 'printer'
>
