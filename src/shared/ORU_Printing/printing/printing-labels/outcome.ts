import { LoggingServices, type LoggingSession } from '@/back-end/operations/logging'
import type { ServiceError } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import { bus } from '@/core/bus'
import { broadcast } from '@/core/events'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { succeeds } from '@/kit/changes'
import type { PrinterSettings } from './printer-settings'

/** How a print ended, for the feature that started it. */
export interface PrintResultMessage {
  printer: PrinterSettings
  item?: { itemNbr: string }
  /** The place that the label names. */
  modular?: { modularCategory: string; modularSection: string; modularPosition: string }
  aisleLocation?: { zoneName: string; aisleName: string; sectionName: string }
  serviceSession: LoggingSession
}

type Announce = (isPrinted: boolean) => void

/**
 * Waits for the print of what has this name, while the associate goes on, and tells how it ended: first the app, by
 * `announce`, then the associate, so that no other toast covers this one. Resolves with whether it was printed for sure.
 */
export async function tellOutcome(
  name: string,
  print: Promise<unknown>,
  announce: Announce = () => {},
  errorOf: (failure: ServiceError) => TextKey = () => 'errLabelPrint',
) {
  const whenRefused = (failure: unknown) => {
    announce(false)
    return errorOf(failure as ServiceError)
  }
  const lookAgain = () => announce(false)
  if (!(await succeeds(name, print, whenRefused, { isQuiet: true, lookAgain }))) return false
  announce(true)
  $kvToastr.success(text('labelPrinted'), 5000)
  return true
}

/** The servers of places and pallets say when there is no such printer. */
export const printerError = ({ errorDesc }: ServiceError) =>
  errorDesc === 'Printer not attached/Invalid MacId.' ? 'errPrinterInvalid' : 'errLabelPrint'

/** Tells the screens that show the item, and on the bus whoever waits for the print. */
export const announced =
  (message?: PrintResultMessage): Announce =>
  (isPrinted) => {
    if (message) bus.emit(isPrinted ? 'PRINT_SUCCESS' : 'PRINT_FAILED', message)
    if (isPrinted) broadcast('labelPrinted', message?.item?.itemNbr)
  }

export const log = (fields: object, session: LoggingSession) =>
  LoggingServices.LogEvent({ appSection: 'Printing', version: appScope.appVersion, ...fields }, session)

declare module '@/core/bus' {
  interface Topics {
    PRINT_SUCCESS: PrintResultMessage
    PRINT_FAILED: PrintResultMessage
  }
}
