import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { LoggingServices } from '@/back-end/operations/logging'
import { PrinterServicesPublic } from '@/back-end/operations/printer'
import { appCache } from '@/core/app-cache'
import { text } from '@/core/text'
import { user, type UserDetails } from '@/core/user'
import { loggedTogether } from '@/kit/ask-back-end'
import { announced, printerError, tellOutcome, type PrintResultMessage } from './outcome'
import { getCurrentSettings, offeredPrinter, offerPrinter } from './printer-settings'

/** The type of a bin's label, as a code. */
export const BIN_LABEL = 'x'

export async function printBin(sgln: string) {
  const { printer } = getCurrentSettings()
  if (!printer) return
  const label = { SGLN: sgln, printer }
  const call = loggedTogether('Printing', { labelType: BIN_LABEL, ...label })
  await tellOutcome([{ name: text('binLabel'), print: call(PrinterServicesPublic.PrintBinLabel, label) }])
}

/** Prints the label of a place by its location number. */
export const printAL = (sgln: string, labelQty: number) =>
  onPrinter(text('alLabel'), (options) =>
    AisleLocationServicesPublic.ALPrintLabelsForLocation({ ...options, sgln, labelQty }),
  )

export const printPallet = (palletID: string) =>
  onPrinter(`${text('palletLabel')} ${palletID}`, (options) =>
    AisleLocationServicesPublic.ALPrintPalletLabels({ ...options, palletID, labelQty: 1 }),
  )

/** A section, identified by its names. */
export interface NamedSection {
  zoneName: string
  aisleName: string
  sectionName: string
}

/** Prints the label of a section. The default is the section that the associate is working on. */
export async function printALSection(section = appCache().get<NamedSection>('section')): Promise<boolean> {
  if (!section) return false
  const settings = getCurrentSettings()
  settings.printer ||= offeredPrinter()
  offerPrinter(settings.printer)
  const { zoneName, aisleName, sectionName } = section
  const names = { zone: zoneName, aisle: aisleName, section: sectionName }
  const session = LoggingServices.StartSession()
  const print = (options: PrinterOptions) =>
    session.callService(AisleLocationServicesPublic.ALPrintLabelsForLocation, {
      ...options,
      ...names,
      labelQty: 1,
    })
  const aisleLocation = { zoneName, aisleName, sectionName }
  return onPrinter(text('alLabel'), print, { printer: settings, aisleLocation, serviceSession: session })
}

interface PrinterOptions {
  user: UserDetails
  MACAddress: string
}

/** Resolves to true if the label was printed. Without a linked printer, the result is false. */
async function onPrinter(
  name: string,
  print: (options: PrinterOptions) => Promise<unknown>,
  message?: PrintResultMessage,
): Promise<boolean> {
  const { printer } = getCurrentSettings()
  if (!printer) return false
  const sent = print({ user: user.getUser(), MACAddress: printer })
  return tellOutcome([{ name, print: sent, announce: announced(message) }], printerError)
}
