import { LoggingServices, type LoggingSession } from '@/back-end/operations/logging'
import type { ServiceError } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import { bus } from '@/core/bus'
import { broadcast } from '@/core/events'
import { explained } from '@/core/overlays/reason'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { seenAt, succeeds, UNCLEAR_MS } from '@/kit/changes'
import type { PrinterSettings } from './printer-settings'

/** The message on the bus that tells the requesting feature whether a label was printed. */
export interface PrintResultMessage {
  printer: PrinterSettings
  item?: { itemNbr: string }
  /** The place on the label. */
  modular?: { modularCategory: string; modularSection: string; modularPosition: string }
  aisleLocation?: { zoneName: string; aisleName: string; sectionName: string }
  serviceSession: LoggingSession
}

type Announce = (isPrinted: boolean) => void

interface SentLabel {
  /** The label, as the associate reads it in a message. */
  name: string
  print: Promise<unknown>
  announce?: Announce
}

/**
 * Waits in the background for labels that were sent together. Reports the result of each by `announce`, then to the
 * associate. Resolves to true if all were printed for sure.
 */
export async function tellOutcome(labels: SentLabel[], errorOf?: ErrorOf) {
  const arePrinted = await tellUnprinted(labels, errorOf)
  if (arePrinted) $kvToastr.success(text('labelPrinted'), 5000)
  return arePrinted
}

type ErrorOf = (failure: ServiceError) => TextKey

/**
 * Like `tellOutcome`, but without a message on success. All failures share one message, so that none covers another.
 */
export async function tellUnprinted(labels: SentLabel[], errorOf: ErrorOf = () => 'errLabelPrint') {
  const refused: string[] = []
  const unclear: string[] = []

  async function isPrinted({ name, print, announce = () => {} }: SentLabel) {
    const whenRefused = (failure: unknown) => {
      announce(false)
      const why = explained(text(errorOf(failure as ServiceError)))
      refused.push(labels.length > 1 ? `${name}: ${why}` : why)
    }
    const isDone = await succeeds(seenAt(name, text('printerText')), () => print, whenRefused, {
      isAside: true,
      lookAgain: () => announce(false),
      tellUnclear: (said) => unclear.push(said),
    })
    if (isDone) announce(true)
    return isDone
  }

  const arePrinted = (await Promise.all(labels.map(isPrinted))).every(Boolean)
  const said = [...refused, ...unclear].join('\n')
  if (unclear.length) $kvToastr.warning(said, UNCLEAR_MS)
  else if (refused.length) $kvToastr.error(said, 5000)
  return arePrinted
}

/** The services for labels of places and pallets report an unknown printer by this description. */
export const printerError = ({ errorDesc }: ServiceError) =>
  errorDesc === 'Printer not attached/Invalid MacId.' ? 'errPrinterInvalid' : 'errLabelPrint'

/** Tells the screens that show the item, and on the bus the feature that waits for the print. */
export const announced =
  (message?: PrintResultMessage): Announce =>
  (isPrinted) => {
    if (message) bus.broadcast(isPrinted ? 'PRINT_SUCCESS' : 'PRINT_FAILED', message)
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
