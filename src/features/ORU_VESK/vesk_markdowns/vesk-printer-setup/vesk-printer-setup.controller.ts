/*
 * Stores the chosen printer and then continues with whatever brought the associate here. That is a
 * new markdown, a reprint or, if neither was passed along, just a return to the former screen.
 */
import { ref } from 'vue'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { useLinkedPrinter } from '@/shared/ORU_Printing/printing/asking-for-a-printer/linked-printer'
import { backToScanner, goPrintLabel, reprint } from '../services/print-label'
import { veskGlobalPrintTaskService } from '../services/vesk-global-print-task.service'
import { isBetweenUnits } from '../widgets/more'
import { oneAtATime } from '@/kit/one-at-a-time'

/** Links the printer of the markdown labels, then prints the label that was waiting for it. */
export function VeskPrintSetup(screen: Screen<'vesk-printer-setup'>) {
  const { markdown, reprint: waiting } = screen.params
  // Markdown labels have their own printer.
  const printer = useLinkedPrinter(screen, { printer: ref(veskGlobalPrintTaskService.getPrinter() ?? '') })

  screen.header(() => ({ title: text('printerSetupText'), menu: !isBetweenUnits() }))

  const printLabel = oneAtATime(async () => {
    // An invalid printer keeps the associate on this screen, and the waiting label is still in the
    // parameters for the next try.
    if (!veskGlobalPrintTaskService.setPrinter(printer.value))
      return $kvToastr.error(text('errPrinterInvalid'), 2000)
    // A markdown with units gets no whenFailed of its own here, while one without units returns to
    // the scanner if printing fails.
    if (markdown)
      await goPrintLabel(screen, markdown, { whenFailed: markdown.units ? undefined : backToScanner })
    else if (waiting) await reprint(screen, waiting)
    else void screens.back()
  })

  return { printer, prints: !!(markdown || waiting), printLabel }
}
