/*
 * Turns the scan of a weighed label into a print request. Entering the screen loads the chain of
 * related items, and each scan is checked against the item and that chain. If it matches, the
 * weight read from the label goes to the printer under the item number the screen was opened with,
 * even when the label carries a related number.
 */
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { PrinterServicesPublic } from '@/back-end/operations/printer'
import { scanner } from '@/core/device/scanner'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { loggedTogether, useAnswer } from '@/kit/ask-back-end'
import { seenAt, succeeds } from '@/kit/changes'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { readWeighedLabel } from '@/shared/items/weighed-label'

const TOAST_MS = 4000

/** Prints a new price label for each package of an item. The associate scans the weighed label of the package. */
export function VmlItemReprintController(screen: Screen<'vml-item-reprint'>) {
  const { itemNbr = '' } = screen.params
  /**
   * The items that stand for the same product. If they fail to load, packages of the item itself are still accepted.
   */
  const chain = useAnswer(screen, {
    ask: () => ItemLookupServicesPublic.GetItemXRefChain({ user: user.getUser(), itemNbr }),
  })
  // Comparing as numbers ignores leading zeros, so '0123' matches 123. Until the chain has loaded,
  // the list holds just the item itself.
  const isKnown = (labelled: number) =>
    [{ itemNbr }, ...(chain.answer ?? [])].some((item) => Number(item.itemNbr) === labelled)

  screen.header(() => ({ title: text('vmlReprint') }))
  screen.onEntered(chain.ask)

  screen.on('scanned', (scanned = '') => {
    // An unreadable label and one of another item get the same message.
    const label = readWeighedLabel(scanned, itemNbr)
    if (label && isKnown(label.itemNbr)) void print(label.weight)
    else $kvToastr.error(text('itemScannedDidNotMatchItemBeingReprinted'), TOAST_MS)
  })

  async function print(weight: number) {
    // Read for each print, so a printer chosen in the meantime is used for the next label.
    const printerMacAdress = $printerSetup.getCurrentSettings().printer
    const call = loggedTogether('Item Information', { itemNbr, scannedValue: weight, printerMacAdress })
    // The weight travels as priceChangeQuantity.
    const printLabel = () =>
      call(PrinterServicesPublic.PrintVmlItem, {
        itemNumber: itemNbr,
        upc: '?',
        priceChangeId: '?',
        priceChangeQuantity: weight,
        printerMacAdress,
      })
    const tellFailure = () => $kvToastr.error(text('errLabelPrint'), 5000)
    const words = seenAt(text('vmlReprint'), text('printerText'))
    // A failure is reported by tellFailure, so only success is left to announce here.
    if (await succeeds(words, printLabel, tellFailure, { canCancel: false }))
      $kvToastr.success(text('labelPrinted'), TOAST_MS)
  }

  return { scanWithCamera: scanner.showCameraBarcodeScanner }
}
