import { bus } from '@/core/bus'
import { $audio } from '@/core/device/audio'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import type { PrintResultMessage } from '@/shared/ORU_Printing/printing/printing-labels/outcome'
import type { ItemMessage } from '@/shared/items/item-messages'
import type { OutNotScannedItem } from '../services/adapters/sectionWork-adapter.service'
import { isFormToChoose, printOutLabel, takeLabelForm } from './scanning-outs/out-labels'
import { closeSection } from './working-a-section/close-section'
import { logEvent, reportEdits, reportPrints } from './working-a-section/events'
import { useSection } from './working-a-section/use-section'
import { leavingBy } from './working-a-section/way-back'

/**
 * Items of the section that are out of stock, but were not scanned. For each, the associate prints the labels or
 * corrects the on-hand quantity.
 */
export function SectionWorkOutsNotScannedController(screen: Screen<'sectionWorkOutsNotScanned'>) {
  const section = useSection(screen)
  const outs = screen.params.outs!
  /** The items whose shelf labels are printing, by the printed item number. Several items may share one number. */
  const printing = new Map<string, OutNotScannedItem>()
  /** Out-of-stock labels that wait until the associate has chosen a label format. */
  let waiting: (() => void)[] = []

  screen.header(() => ({ title: text('sectionWork'), back: leavingBy(() => screens.back()) }))
  // This screen takes no scans: each item is printed or counted.
  screen.on('scanned', $audio.error)
  screen.onEntered(() => {
    if (takeLabelForm(section)) waiting.forEach((print) => print())
    waiting = []
    closeWhenDone()
  })

  function remove(out: OutNotScannedItem | undefined) {
    if (!out || !outs.includes(out)) return
    outs.splice(outs.indexOf(out), 1)
    closeWhenDone()
  }

  const closeWhenDone = () => !outs.length && screen.inFront && void finish()

  function finish() {
    logEvent('SECTION_WORK_FINALIZED', 'CLICKED')
    const closed = closeSection(section)
    logEvent('SECTION_WORK_FINALIZED', 'SYSTEM')
    return closed
  }

  const onPrinted = ({ item }: PrintResultMessage) => goOnWith(item?.itemNbr, true)
  const onNotPrinted = ({ item }: PrintResultMessage) => goOnWith(item?.itemNbr, false)
  const onCounted = ({ item }: ItemMessage) => remove(outs.find(({ upcNbr }) => upcNbr === item.upc))

  /** Prints the out-of-stock label after the shelf label, even if the shelf label failed. */
  function goOnWith(itemNbr = '', isPrinted: boolean) {
    const out = printing.get(itemNbr)
    printing.delete(itemNbr)
    if (out?.printOutOfStockLabel) void printOut(out, isPrinted)
  }

  /** The item leaves the list only if both labels were printed. */
  async function printOut(out: OutNotScannedItem, isShelfPrinted: boolean) {
    const { primeItemNbr: itemNbr } = out
    if (await isFormToChoose(screen, section, { itemNbr }, 'oosOutsNotScanned'))
      return void waiting.push(() => void printOut(out, isShelfPrinted))
    const whenPrinted = isShelfPrinted ? 'shelfAndOSPrinted' : undefined
    if (!(await printOutLabel(section, { itemNbr, whenPrinted })))
      return $kvToastr.add(text(isShelfPrinted ? 'shelfLabelPrinted' : 'checkShelfLabel'))
    if (isShelfPrinted) return remove(out)
    $kvToastr.warning(`${text('printOutOfStockLabel')}: ${itemNbr}\n${text('checkShelfLabel')}`, 8000)
  }

  return {
    section,
    outs,
    finish,

    printLabels(out: OutNotScannedItem) {
      const { upcNbr: upc, primeItemNbr: id, modCatSec: modItem } = out
      logEvent('PRINT_LABEL', 'CLICKED', { item: { upc, itemNbr: id } })
      reportPrints()
      screen.onDestroyed(bus.on('PRINT_SUCCESS', onPrinted))
      screen.onDestroyed(bus.on('PRINT_FAILED', onNotPrinted))
      printing.set(id, out)
      $printerSetup.show({ context: 'item', id, modItem, autoPrint: $printerSetup.isAutoPrintOn() })
    },

    editOnHand({ upcNbr: upc }: OutNotScannedItem) {
      logEvent('EDIT_INVENTORY', 'CLICKED', { item: { upc } })
      reportEdits()
      screen.onDestroyed(bus.on('ON_HAND_EDIT_SYSTEM', onCounted))
      void $stateLoader.go('edit-inventory', { upc })
    },
  }
}
