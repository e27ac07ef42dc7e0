import type { LabelFormatEntry } from '@/back-end/adapters/printer'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { PrinterServicesPublic } from '@/back-end/operations/printer'
import { appCache } from '@/core/app-cache'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { seenAt, succeeds } from '@/kit/changes'
import { askForPrinter } from '@/shared/ORU_Printing/printing/asking-for-a-printer/ask-for-printer'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { logEvent } from '../working-a-section/events'
import type { SectionWorkSection } from '../working-a-section/section'

/** Where items are sold in bulk, the associate chooses the form of the labels that tell customers of an out. */
export interface OutLabels {
  form?: LabelFormatEntry
}

/**
 * What is scanned is searched once its label can be printed: before the first out of a section the form is chosen, and a
 * printer linked.
 */
export function useOutLabels(
  screen: Screen,
  section: SectionWorkSection,
  search: (scanned: string) => unknown,
) {
  let waiting: string | undefined

  screen.onEntered(() => void (takeLabelForm(section) && waiting && search(waiting)))
  screen.on('scanned', (scanned) => {
    if (scanned) void prepare(scanned)
  })

  async function prepare(scanned: string) {
    waiting = scanned
    if (await isFormToChoose(screen, section, { upc: scanned }, 'oosFinalize')) return
    if ($printerSetup.getCurrentSettings().printer) return search(scanned)
    askForPrinter((printer) => {
      $printerSetup.setCurrentSettings({ printer })
      logEvent('PRINTER', 'SCANNED')
      void search(scanned)
    })
  }
}

/** Takes over what the associate has just chosen in the printer setup, and tells whether they have. */
export function takeLabelForm(section: SectionWorkSection): boolean {
  const form = appCache().get<LabelFormatEntry>('labelSelected')
  appCache().remove('labelSelected')
  if (form) section.outLabels = { form }
  return !!form
}

/**
 * Where the first out of a section is sold in bulk, the printer setup opens, and the associate chooses the form. What
 * holds for that item holds for the section, and without an answer the usual form does. Who left has nothing to choose.
 */
export async function isFormToChoose(
  screen: Screen,
  section: SectionWorkSection,
  which: { upc?: string; itemNbr?: string },
  context: 'oosFinalize' | 'oosOutsNotScanned',
) {
  if (section.outLabels) return false
  const { EvaluateOruRule } = ItemLookupServicesPublic
  const asked = EvaluateOruRule({ user: user.getUser(), ...which, applicationName: 'BULK_OOS_LABEL' })
  logEvent('LOG_EVALUATE_ORU_RULE', 'SYSTEM')
  // The out is recorded next, or its label printed.
  const verdict = await $oruLoading.during(asked, { isChange: true }).catch(() => undefined)
  const item = verdict?.evaluationResult === 'true' ? verdict.item : undefined
  if (!screen.inFront) return true
  const autoPrint = context === 'oosOutsNotScanned' && $printerSetup.isAutoPrintOn()
  if (item) $printerSetup.show({ context, id: item.itemNbr, autoPrint })
  else section.outLabels = {}
  return !!item
}

const TO_READ_MS = 2000

interface OutLabel {
  itemNbr: string
  /** Without it, the caller tells. */
  whenPrinted?: TextKey
  /** The associate goes on meanwhile, and has something else to read first. */
  isQuiet?: boolean
}

/** Prints the label that tells customers of an out, and tells whether that went well. */
export async function printOutLabel(
  section: SectionWorkSection,
  { itemNbr, whenPrinted, isQuiet }: OutLabel,
) {
  const form = section.outLabels?.form
  const wait = { canCancel: false, isAside: isQuiet }
  if (form) {
    const printed = $printerSetup.printItemLabel(itemNbr, form, { isToldByCaller: !whenPrinted })
    return isQuiet ? printed : $oruLoading.during(printed, wait)
  }
  const { printer } = $printerSetup.getCurrentSettings()
  const label = { itemNbr, code: 'P', description: 'OUT OF STOCK', printer, labelQty: 1 }
  const print = PrinterServicesPublic.printShelfLabel({ user: user.getUser(), ...label })
  logEvent('PRINT_LABEL', 'SYSTEM', { item: { itemNbr } })
  const tellRefused = () => $kvToastr.error(text('outLabelErrorMsg') + itemNbr, 5000)
  const words = seenAt(text('outOfStockLabel', { '^^^': itemNbr }), text('printerText'))
  const isPrinted = await succeeds(words, isQuiet ? later(print) : print, tellRefused, wait)
  if (isPrinted && whenPrinted) $kvToastr.success(`${text(whenPrinted)}: ${itemNbr}`, 5000)
  return isPrinted
}

const later = (print: Promise<unknown>) =>
  print.finally(() => new Promise((resolve) => setTimeout(resolve, TO_READ_MS)))
