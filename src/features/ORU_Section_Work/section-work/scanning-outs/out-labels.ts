import type { LabelFormatEntry } from '@/back-end/adapters/printer'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { PrinterServicesPublic } from '@/back-end/operations/printer'
import { wasCancelled } from '@/back-end/service-error'
import { appCache } from '@/core/app-cache'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { logEvent } from '../working-a-section/events'
import { sectionInHand, type SectionWorkSection } from '../working-a-section/section-in-hand'

/** Where items are sold in bulk, the associate chooses the form of the labels that tell customers of an out. */
export interface OutLabels {
  form?: LabelFormatEntry
}

/**
 * An item that is sold in bulk: the associate is to choose the form of its label. What it says of the first out holds
 * for the section, and without an answer the usual form does.
 */
export async function findInBulk(which: { upc?: string; itemNbr?: string }) {
  const { EvaluateOruRule } = ItemLookupServicesPublic
  const asked = EvaluateOruRule({ user: user.getUser(), ...which, applicationName: 'BULK_OOS_LABEL' })
  logEvent('LOG_EVALUATE_ORU_RULE', 'SYSTEM')
  const verdict = await $oruLoading.during(asked).catch(() => undefined)
  return verdict?.evaluationResult === 'true' ? verdict.item : undefined
}

/** Takes over what the associate has just chosen in the printer setup, and tells whether they have. */
export function takeLabelForm(section: SectionWorkSection): boolean {
  const form = appCache().get<LabelFormatEntry>('labelSelected')
  appCache().remove('labelSelected')
  if (form) section.outLabels = { form }
  return !!form
}

interface Told {
  whenPrinted: TextKey
  /** Until then something else is to be read. */
  afterMs?: number
}

/** Prints the label that tells customers of an out, and tells whether that went well. */
export async function printOutLabel(itemNbr: string, { whenPrinted, afterMs = 0 }: Told): Promise<boolean> {
  const form = sectionInHand()?.outLabels?.form
  if (form) return $printerSetup.printItemLabel(itemNbr, form)
  const { printer } = $printerSetup.getCurrentSettings()
  const label = { itemNbr, code: 'P', description: 'OUT OF STOCK', printer, labelQty: 1 }
  const print = PrinterServicesPublic.printShelfLabel({ user: user.getUser(), ...label })
  logEvent('PRINT_LABEL', 'SYSTEM', { item: { itemNbr } })
  const tell = (message: string) => setTimeout(() => $kvToastr.success(message, 5000), afterMs)
  try {
    await print
    tell(text(whenPrinted))
    return true
  } catch (failure) {
    if (!wasCancelled(failure)) tell(text('signLabelErrorMsg') + itemNbr)
    return false
  }
}
