import { failedWith } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { logged } from '@/kit/ask-back-end'
import { seenAt, succeeds } from '@/kit/changes'
import { OutScannerServices, type OutReportRequest } from '../services/outScanner.service'
import { SECTION } from './usage'

export const outReportService = {
  /** Resolves after the associate has seen the outcome, on whatever screen they are then. */
  async printReport(
    date: string,
    chosen: OutReportRequest['dept'],
    allDepts: OutReportRequest['allDepts'],
  ): Promise<void> {
    // Removes the message about the previous report.
    $kvToastr.remove()
    const dept = allDepts === 'TRUE' ? { nbr: 0, desc: 'Dept' } : chosen
    const print = () =>
      logged(SECTION, OutScannerServices.PrintItemNotOnShelfReport, { dept, allDepts, date })
    const words = seenAt(`${text('outScannerTitle')} ${date}`, text('printerText'))
    const isPrinted = await succeeds(words, print, whyNot, { isAside: true })
    if (isPrinted) $kvToastr.success(text('outScannerReportSuccess'), 5000)
  },
}

function whyNot(failure: unknown): TextKey | void {
  if (!failedWith(failure, 402)) return 'outScannerReportFail'
  // The day has nothing to print, which is not a failure.
  $kvToastr.info(text('outScannerReportNA'), 5000)
}
