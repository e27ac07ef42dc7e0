import { bus } from '@/core/bus'
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import type { PrintResultMessage } from '@/shared/ORU_Printing/printing/printing-labels/outcome'
import type { ItemMessage } from '@/shared/items/item-messages'
import type { OutNotScannedItem } from '../services/adapters/sectionWork-adapter.service'
import { findInBulk, printOutLabel, takeLabelForm } from './scanning-outs/out-labels'
import { closeSection } from './working-a-section/close-section'
import { logEvent, reportEdits, reportPrints, subscribe } from './working-a-section/events'
import { useSection } from './working-a-section/section-in-hand'
import { leavingBy } from './working-a-section/way-back'

/** What the books have none of, and nobody has scanned: its label is printed, or its books are put right. */
export function SectionWorkOutsNotScannedController(screen: Screen<'sectionWorkOutsNotScanned'>) {
  const section = useSection(screen)
  const outs = screen.params.outs!
  /** The labels on their way, by their item: that of the shelf, or that of the out. */
  const printing = new Map<string, 'shelf' | 'out'>()

  screen.header(() => ({ title: text('sectionWork'), back: leavingBy(() => screens.back()) }))
  screen.onEntered(() => {
    takeLabelForm(section)
    closeWhenDone()
  })
  screen.onDestroyed(() => {
    bus.off('PRINT_SUCCESS', onPrinted)
    bus.off('PRINT_FAILED', onNotPrinted)
    bus.off('ON_HAND_EDIT_SYSTEM', onCounted)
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

  /** The label of the out follows that of the shelf, whether or not that one was printed. */
  function goOnWith(itemNbr = '', isPrinted: boolean) {
    const label = printing.get(itemNbr)
    const out = outs.find(({ primeItemNbr }) => primeItemNbr === itemNbr)
    printing.delete(itemNbr)
    if (label === 'shelf' && out?.printOutOfStockLabel) void printOut(out)
    if (label === 'out' && isPrinted) remove(out)
  }

  async function printOut(out: OutNotScannedItem) {
    const { primeItemNbr: itemNbr } = out
    if (!section.outLabels && (await findInBulk({ itemNbr }))) {
      printing.set(itemNbr, 'out')
      return showSetup('oosOutsNotScanned', itemNbr)
    }
    section.outLabels ??= {}
    const print = printOutLabel(itemNbr, { whenPrinted: 'shelfAndOSPrinted' })
    if (await $oruLoading.during(print)) remove(out)
  }

  return {
    section,
    outs,
    finish,

    printLabels({ upcNbr: upc, primeItemNbr: itemNbr, modCatSec }: OutNotScannedItem) {
      logEvent('PRINT_LABEL', 'CLICKED', { item: { upc, itemNbr } })
      reportPrints()
      subscribe('PRINT_SUCCESS', onPrinted)
      subscribe('PRINT_FAILED', onNotPrinted)
      printing.set(itemNbr, 'shelf')
      showSetup('item', itemNbr, modCatSec)
    },

    editOnHand({ upcNbr: upc }: OutNotScannedItem) {
      logEvent('EDIT_INVENTORY', 'CLICKED', { item: { upc } })
      reportEdits()
      subscribe('ON_HAND_EDIT_SYSTEM', onCounted)
      void $stateLoader.go('edit-inventory', { upc })
    },
  }
}

const showSetup = (context: 'item' | 'oosOutsNotScanned', id: string, modItem?: string) =>
  $printerSetup.show({ context, id, modItem, autoPrint: $printerSetup.isAutoPrintOn() })
