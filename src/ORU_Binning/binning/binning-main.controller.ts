/*
 * Gathers scanned items for one bin and sends them to the store as a whole, when the associate
 * finalizes or agrees to save on leaving. Two flags, one for a running lookup and one for a
 * running save, keep the list and the screen in place until the answer is there. Each way out
 * passes the leave guard, which asks while items are unsaved; finalizing and cancelling empty the
 * list first, so that it lets them go without a question.
 */
import { ref } from 'vue'
import { logged } from '@/ORU_Mobile/core/ask-back-end'
import { quantityOf } from '@/ORU_Mobile/core/quantity'
import type { PlaceName } from '@/ORU_Mobile/core/screens/place'
import type { Place, Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text, type TextKey } from '@/ORU_Mobile/core/text'
import { $printerSetup } from '@/ORU_Printing/printing/printer-setup.service'
import { askYesOrNo } from '@/ORU_Widgets_Components/components/adv-popup/kv-adv-popup'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { showBinMenu, typeUpc } from '@/ORU_Widgets_Components/components/bins/bin-work'
import { moveItem } from '@/ORU_Widgets_Components/components/bins/move-item'
import { scanner } from '@/ORU_Widgets_Components/components/peripheral/scanner'
import type { RowAction } from '@/ORU_Widgets_Components/components/swipe-row/row-action'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { binInHand } from '@/ORU_Widgets_Components/widgets/bin-list/bin-selection'
import { withScanned } from '@/ORU_Widgets_Components/widgets/item-list/listed-item'
import type { BinningItem } from '../services/adapters/binning-adapter.service'
import { BinningServices } from '../services/binning.service'
import { findItem, tellFailure } from './filling-a-bin/find-item'

const SECTION = 'BinningMain'

/** They open over the list, which stays as it is. */
const overTheList: PlaceName[] = ['item-lookup', 'printer-setup', 'moveItemBinList']

/** Where the associate still gets to once the items are seen to. Otherwise the next bin comes first. */
const nextTasks: PlaceName[] = [
  'backroomToolDepts',
  'pickingDepts',
  'outScannerMain',
  'sales-floor-tool.activities-dept-list',
]

/** Puts what is scanned into the bin in hand. */
export function BinningMainController(screen: Screen<'binningMain'>) {
  // Read once, at setup. Taking another bin in hand later does not change where this list goes.
  const { bin, sgln } = binInHand() ?? { bin: '', sgln: '' }
  const itemList = ref<BinningItem[]>([])
  // A ref because the header and the page follow it, whereas isFinding is read only by the checks
  // in here.
  const isBinning = ref(false)
  let isFinding = false
  /** Where the associate was last held back from going. */
  let wanted: Place | undefined

  screen.header(() => ({
    title: text('binningTxt'),
    actions: [
      {
        label: text('searchText'),
        icon: 'search',
        onTap: () => typeUpc().then(runSearch),
        disabled: isBinning.value,
      },
      { label: text('moreText'), icon: 'more', onTap: () => showBinMenu(sgln), disabled: isBinning.value },
    ],
  }))

  // A place from an earlier visit must not decide where finalizing leads this time.
  screen.onBeforeEnter(() => (wanted = undefined))
  screen.onEntered(() => {
    // Built anew on the way back, when another bin is in hand.
    if (sgln !== screen.params.sgln) void screens.back()
  })
  screen.on('scanned', runSearch)

  async function runSearch(upc = '') {
    // One lookup at a time: a scan during a running one is dropped, not queued. An empty entry
    // from the prompt ends here, too.
    if (!upc || isFinding) return
    isFinding = true
    const found = await findItem(upc, sgln)
    // Relies on findItem answering with nothing when it fails. A rejection would skip this line,
    // and the flag would block further scans and leaving.
    isFinding = false
    if (!found) return
    if ($printerSetup.isAutoPrintOn()) void $printerSetup.printItem(found.item.itemNbr)
    itemList.value = withScanned(itemList.value, found)
  }

  const actions = (entry: BinningItem): RowAction[] => {
    const { itemNbr, upc } = entry.item
    const move = () => {
      // Read on the tap, so that a quantity corrected in the meantime is the one that moves.
      const qty = entry.item.displayQuantity
      void moveItem({ item: entry, fromSgln: sgln, qty, fromState: 'binningMain' }, SECTION)
    }
    // The indicator is text, not a boolean, hence the comparison with 'true'; a plain truth test
    // would offer the move for 'false' as well.
    return [
      { name: text('printLabel'), onTap: () => $printerSetup.show({ context: 'item', id: itemNbr }) },
      { name: text('viewDetails'), onTap: () => void $stateLoader.go('item-lookup', { upc }) },
      ...(entry.inAnotherBinInd === 'true' ? [{ name: text('moveItem'), onTap: move }] : []),
    ]
  }

  // The item now belongs to another bin. Its rows go by UPC, or finalizing would put it into this
  // bin as well.
  screen.on('itemMovedSuccess', ({ movedItem }) => {
    $kvToastr.success(text('moveItemSuccess'), 7000)
    itemList.value = itemList.value.filter(({ item }) => item.upc !== movedItem.item.upc)
  })

  /** Until the store has answered nothing joins the list, or it would be lost with it. */
  async function binItems(): Promise<boolean> {
    // One entry without a readable quantity stops the whole list before anything is sent.
    if (itemList.value.some(({ item }) => quantityOf(item.displayQuantity) === undefined)) {
      $kvToastr.success(text('errQuantityInvalid'), 5000)
      return false
    }
    // The quantity as corrected is sent as binDefaultQty, too: an entry changed from 6 to 4 goes
    // out with 4. This happens on copies, so a failed save leaves the list as it was.
    const counted = itemList.value.map((entry) => ({ ...entry, binDefaultQty: entry.item.displayQuantity }))
    isBinning.value = true
    const letScansIn = scanner.hold()
    const call = logged(SECTION, BinningServices.FinalizeBin, { sgln, itemList: counted })
    // Both outcomes are turned into an answer, so the scanner and the flag are released after a
    // failure as well. If tellFailure answers something truthy, the save counts as done and the
    // list is emptied.
    const isDone = !!(await call.then(() => true, tellFailure))
    letScansIn()
    isBinning.value = false
    if (isDone) itemList.value = []
    return isDone
  }

  async function finalizeBin() {
    if (!itemList.value.length) return void $kvBasicPopup.show({ msg: text('noItemsToBin') })
    if (!(await binItems())) return
    // Leads to where the associate was held back from. Say they head for pickingDepts, agree to
    // save and are stopped by a bad quantity: once it is corrected, finalizing takes them to
    // pickingDepts instead of back.
    if (wanted && nextTasks.includes(wanted.state)) void $stateLoader.go(wanted.state, wanted.params)
    else void screens.back()
  }

  async function cancelBin() {
    // An empty list is left without a question. Any answer but yes keeps the items and the screen.
    if (itemList.value.length && !(await ask('cancel', 'confirmCancelBin'))) return
    itemList.value = []
    void screens.back()
  }

  screen.onBeforeLeave(async (to) => {
    // Noted before anything can refuse, since finalizeBin needs the place precisely when leaving
    // was held back.
    wanted = to
    // Comes before the places that open over the list, so even those wait until the lookup or the
    // save is over.
    if (isBinning.value || isFinding) return false
    if (overTheList.includes(to.state)) return true
    if (itemList.value.length) {
      const isWanted = await ask('binTxt', 'binningSaveChanges')
      // Three answers are told apart: a dismissed question stays, no throws the items away, and
      // yes saves first and stays if that fails.
      if (isWanted === undefined || (isWanted && !(await binItems()))) return false
      itemList.value = []
    }
    // Going to pickingDepts is let through, while a place outside the list, such as
    // backroomToolStart, is answered with the screen behind this one, or with true if there is
    // none.
    return nextTasks.includes(to.state) || (screens.behind ?? true)
  })

  return {
    bin,
    itemList,
    isBinning,
    actions,
    finalizeBin,
    cancelBin,
  }
}

/**
 * Both questions open with the same sentence. The answer is passed on as it is, because the leave
 * guard tells undefined from no.
 */
const ask = (title: TextKey, question: TextKey) => askYesOrNo(text(title), text('scanNoBin') + text(question))
