import { text } from '@/core/text'
import type { PopupHandle } from '@/kit/dialogs/popup'
import { askForScan } from '@/kit/scanning/ask-for-scan'
import { printersOnly } from './linked-printer'

/** Asks the associate to scan a printer, and calls `link` with it. Other scans get the error sound. */
export function askForPrinter(link: (printer: string) => void): PopupHandle {
  const question = askForScan({
    title: text('scanPrinter'),
    onScanned: printersOnly((printer) => {
      question.close()
      link(printer)
    }),
  })
  return question
}
