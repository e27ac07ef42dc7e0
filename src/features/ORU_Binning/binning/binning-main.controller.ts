import { ref } from 'vue'
import type { ItemForBin } from '@/back-end/adapters/item-for-bin'
import { scanner } from '@/core/device/scanner'
import { quantityOf } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Place, Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import type { RowAction } from '@/kit/lists/row-action'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { binInHand } from '@/shared/bins/bin-selection'
import { showBinMenu, typeUpc } from '@/shared/bins/bin-work'
import { askAboutItems, leaveBin, nextAfterBin, staysBehind } from '@/shared/bins/leaving-a-bin'
import { moveItem } from '@/shared/bins/move-item'
import { tellItemFailure, useScannedItems } from '@/shared/bins/scanned-items'
import { findItem } from './filling-a-bin/find-item'
import { SECTION, useHandIn } from './filling-a-bin/hand-in'

/** Puts what is scanned into the bin in hand. */
export function BinningMainController(screen: Screen<'binningMain'>) {
  const { bin, sgln } = binInHand() ?? { bin: '', sgln: '' }
  const { itemList, isFinding, runSearch } = useScannedItems(screen, {
    find: (upc) => findItem(upc, sgln),
    toastMs: 7000,
  })
  const handIn = useHandIn(itemList, sgln)
  const isBinning = ref(false)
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
      {
        label: text('moreText'),
        icon: 'more',
        onTap: () => showBinMenu({ bin, sgln }),
        disabled: isBinning.value,
      },
    ],
  }))

  screen.onBeforeEnter(() => (wanted = undefined))
  screen.onEntered(() => {
    // Built anew on the way back, when another bin is in hand.
    if (sgln !== screen.params.sgln) void screens.back()
  })
  const actions = (entry: ItemForBin): RowAction[] => {
    const { itemNbr, upc } = entry.item
    const move = () => {
      const qty = entry.item.displayQuantity
      void moveItem({ item: entry, fromSgln: sgln, qty, fromState: 'binningMain' }, SECTION)
    }
    return [
      { name: text('printLabel'), onTap: () => $printerSetup.show({ context: 'item', id: itemNbr }) },
      { name: text('viewDetails'), onTap: () => void $stateLoader.go('item-lookup', { upc }) },
      ...(entry.inAnotherBinInd === 'true' ? [{ name: text('moveItem'), onTap: move }] : []),
    ]
  }

  /** Until the store has answered nothing joins the list, or it would be lost with it. */
  async function binItems(): Promise<boolean> {
    if (itemList.value.some(({ item }) => quantityOf(item.displayQuantity) === undefined)) {
      $kvToastr.success(text('errQuantityInvalid'), 5000)
      return false
    }
    isBinning.value = true
    const letScansIn = scanner.hold()
    const isDone = !!(await handIn().then(() => true, tellItemFailure))
    letScansIn()
    isBinning.value = false
    if (isDone) itemList.value = []
    return isDone
  }

  async function finalizeBin() {
    if (!itemList.value.length) return void $kvBasicPopup.show({ msg: text('noItemsToBin') })
    if (await binItems()) void leaveBin(screen, wanted)
  }

  async function cancelBin() {
    if (itemList.value.length && !(await askAboutItems('cancel', 'confirmCancelBin'))) return
    itemList.value = []
    void screens.back()
  }

  screen.onBeforeLeave(async (to) => {
    wanted = to
    if (isBinning.value || isFinding.value) return false
    if (staysBehind(to)) return true
    if (itemList.value.length) {
      const isWanted = await askAboutItems('binTxt', 'binningSaveChanges')
      if (isWanted === undefined || (isWanted && !(await binItems()))) return false
      itemList.value = []
    }
    return nextAfterBin(to)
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
