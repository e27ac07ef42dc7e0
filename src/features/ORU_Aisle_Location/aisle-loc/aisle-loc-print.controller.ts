import { ref, toRef } from 'vue'
import { appCache } from '@/core/app-cache'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'

/** The printer that is linked here is the associate's from then on. */
export function AisleLocPrintController(screen: Screen<'aisleLocPrint'>) {
  const { locID, indicatorOptions } = screen.params.printOptions!
  const settings = $printerSetup.getCurrentSettings()
  const isPrinting = ref(false)

  screen.header(() => ({ title: text('aisleLocPrintTitle') }))
  screen.on('scanned', (printer) => printer && link(printer))

  function link(given: string) {
    const printer = given.trim()
    settings.printer = printer
    appCache().add('printer', printer)
  }

  async function print() {
    if (!settings.printer) return $kvToastr.success(text('errPrinterInvalid'), 2000)
    isPrinting.value = true
    const isPrinted = await $printerSetup.printAL(locID, 1)
    isPrinting.value = false
    if (isPrinted && screen.inFront) await screens.back()
  }

  return {
    printer: toRef(settings, 'printer'),
    link,
    indicatorOptions,
    isPrinting,
    print,
    cancel: () => void screens.back(),
  }
}
