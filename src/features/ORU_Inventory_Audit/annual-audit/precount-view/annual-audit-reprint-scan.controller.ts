/*
 * Finds the precount labels of a scanned place and prints the chosen one again. A scan fills
 * `place`, and `print` takes the name of the location from it, so a scan has to succeed before
 * anything can be printed.
 */
import { shallowRef } from 'vue'
import { scanner } from '@/core/device/scanner'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { inPopup } from '@/kit/telling'
import { $invAuditPrint, printAction } from '../../common/inventory-print.service'
import { precountLabel } from '../../common/precount-label'
import { refuse, refuseInPopup } from '../../common/refuse'
import type { ReprintTask } from '../../services/prep.operations'
import { labelsOf, type LabelledPlace } from './following-precounts/labelled-place'

/**
 * Matches labels such as 'A001R002S00000003'. Only the start is fixed, so more characters may
 * follow.
 */
const BIN_LABEL = /^A\d{3}R\d{3}S\d{8}/

/** Prints the precount labels of a place again. */
export function AnnualAuditReprintScanController(screen: Screen<'annualAuditReprintScan'>) {
  screen.header(() => ({ title: text('precounts'), actions: [printAction()] }))

  const place = shallowRef<LabelledPlace>()

  screen.on('scanned', async (scanned = '') => {
    const isBin = BIN_LABEL.test(scanned)
    // A scan that is neither a bin label nor starts with a digit is refused without asking the
    // back end.
    if (!isBin && !/^\d/.test(scanned)) return refuse('invalidLocationScanned', '', 5000)
    const found = await answerTo(labelsOf(scanned), inPopup('errGetLocDetails'))
    // 'unknown' is an answer of its own and needs its own message. After a failed question, which
    // has had its popup, `found` is empty and the former place stays on the screen.
    if (found === 'unknown') return refuseInPopup(isBin ? 'errInvalidBinLabel' : 'errInvalidALLabel')
    if (found) place.value = found
  })

  async function print({ fixtureType, barcode, seqNbr, userId, upcList }: ReprintTask) {
    const { locationName } = place.value!
    // The printer comes first, so that nobody confirms a label that can't be printed.
    if (!(await $invAuditPrint.whenLinked())) return
    const isSure = await $kvAdvPopup.show({
      title: text('confirmPrintTxt'),
      msg: text('DNIInstructionTxt'),
      leftText: text('cancel').toUpperCase(),
      rightText: text('DNIPrintTxt').toUpperCase(),
      rightTap: () => true,
    })
    if (!isSure) return
    // The indicator is 'Y' only if there is at least one UPC. A missing list and an empty one both
    // give 'N'.
    const task = { fixtureType, locationName, indicator: upcList?.length ? 'Y' : 'N', user: userId } as const
    const label = precountLabel('COUNT', task, { barCode: barcode, seqNumber: seqNbr }, upcList)
    void $invAuditPrint.printPrecountLabel(label)
  }

  return { place, print, scan: () => scanner.showCameraBarcodeScanner() }
}
