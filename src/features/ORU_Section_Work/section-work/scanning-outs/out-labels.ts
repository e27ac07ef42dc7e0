import type { LabelFormatEntry } from '@/back-end/adapters/printer'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { PrinterServicesPublic } from '@/back-end/operations/printer'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { seenAt, succeeds } from '@/kit/changes'
import { leftFor } from '@/shared/left-for'
import { askForPrinter } from '@/shared/ORU_Printing/printing/asking-for-a-printer/ask-for-printer'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { logEvent } from '../working-a-section/events'
import type { SectionWorkSection } from '../working-a-section/section'

/** The label that tells customers of an out. In departments that sell in bulk, the associate chooses its format. */
export interface OutLabels {
  form?: LabelFormatEntry
}

/**
 * Calls the search for a scanned item once its label can be printed. Before the first out of a section, the associate
 * may have to choose a label format and link a printer.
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

/**
 * Uses the label format that the associate has just chosen in the printer setup. Returns whether they have chosen
 * one.
 */
export function takeLabelForm(section: SectionWorkSection): boolean {
  const form = leftFor.outLabels.take()
  if (form) section.outLabels = { form }
  return !!form
}

/**
 * Checks whether the first out of a section is sold in bulk. If so, the printer setup opens, and the associate
 * chooses a label format for the whole section. Without an answer from the back end, the usual format applies. Also
 * returns true if the associate has left the screen, because the caller must then stop.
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
  // Recording the out or printing its label comes next, so this request belongs to a change.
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
  /** The success message. If this is missing, the caller shows its own messages. */
  whenPrinted?: TextKey
  /**
   * Prints in the background. The result shows a little later, so that the associate can read another message first.
   */
  isQuiet?: boolean
}

/** Prints the label that tells customers of an out. Resolves to whether this succeeded. */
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
  const print = () => PrinterServicesPublic.printShelfLabel({ user: user.getUser(), ...label })
  logEvent('PRINT_LABEL', 'SYSTEM', { item: { itemNbr } })
  const tellRefused = () => $kvToastr.error(text('outLabelErrorMsg') + itemNbr, 5000)
  const words = seenAt(text('outOfStockLabel', { '^^^': itemNbr }), text('printerText'))
  const isPrinted = await succeeds(words, isQuiet ? () => later(print()) : print, tellRefused, wait)
  if (isPrinted && whenPrinted) $kvToastr.success(`${text(whenPrinted)}: ${itemNbr}`, 5000)
  return isPrinted
}

const later = (print: Promise<unknown>) =>
  print.finally(() => new Promise((resolve) => setTimeout(resolve, TO_READ_MS)))
