/*
 * Sends one label for a location to the linked printer and returns to the previous screen once it
 * is printed. If printAL reports no success, the screen stays open and the associate can try
 * again.
 */
import { ref, watch } from 'vue'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { useLinkedPrinter } from '@/shared/ORU_Printing/printing/asking-for-a-printer/linked-printer'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { offerPrinter } from '@/shared/ORU_Printing/printing/printing-labels/printer-settings'

/** Prints the label of a location. The printer that is linked here stays linked for the associate. */
export function AisleLocPrintController(screen: Screen<'aisleLocPrint'>) {
  const { locID, indicatorOptions } = screen.params.printOptions!
  const printer = useLinkedPrinter(screen)
  const isPrinting = ref(false)

  screen.header(() => ({ title: text('aisleLocPrintTitle') }))
  // Runs when the printer changes, not for the value present at the start.
  watch(printer, offerPrinter)

  async function print() {
    if (!printer.value) return $kvToastr.error(text('errPrinterInvalid'), 2000)
    isPrinting.value = true
    const isPrinted = await $printerSetup.printAL(locID, 1)
    isPrinting.value = false
    // If the associate has left in the meantime, going back would close another screen.
    if (isPrinted && screen.inFront) await screens.back()
  }

  return {
    printer,
    indicatorOptions,
    isPrinting,
    print,
    cancel: () => void screens.back(),
  }
}
