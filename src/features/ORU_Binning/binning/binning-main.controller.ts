/*
 * Collects scanned or typed items for one bin and hands them in together. `useScannedItems` keeps
 * the items and uses `find` to look them up, while `list` gives the code that moves items or hands
 * them in access to the same entries. Finishing, and answering yes when leaving with items listed,
 * both go through `binItems`, which empties the list only on success.
 */
import type { ItemForBin } from '@/back-end/adapters/item-for-bin'
import { quantityOf } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import type { RowAction } from '@/kit/lists/row-action'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { binInHand } from '@/shared/bins/bin-selection'
import { askAboutItems, showBinMenu, typeUpc } from '@/shared/bins/bin-work'
import { binned, inBin, type BinChange, type BinItemList } from '@/shared/bins/binned'
import { tellCutOffMoves } from '@/shared/bins/cut-off-moves'
import { canMove, moveItem } from '@/shared/bins/move-item'
import { useScannedItems } from '@/shared/bins/scanned-items'
import { hasRefusedQuantity } from '@/shared/items/refused-quantity'
import { findItem, isStockedNow } from './filling-a-bin/find-item'
import { handIn, isPutBefore, SECTION } from './filling-a-bin/hand-in'

/** Puts the scanned items into the bin in hand. */
export function BinningMainController(screen: Screen<'binningMain'>) {
  // Read once, so the items stay tied to this bin even if another is taken in hand while the
  // screen exists.
  const { bin, sgln } = binInHand() ?? { bin: '', sgln: '' }
  const { itemList, runSearch, drop } = useScannedItems(screen, { bin, find, toastMs: 7000 })
  const list: BinItemList<ItemForBin> = {
    bin: { bin, sgln },
    entries: () => itemList.value,
    countOf: ({ item }) => quantityOf(item.displayQuantity) ?? 0,
    // Called with what remains of an entry: with 3 left it shows 3, while 0 or less takes it off
    // the list.
    recount(entry, left) {
      entry.item.displayQuantity = left
      if (left <= 0) drop(entry)
    },
    movedTo: new Set(),
  }

  screen.header(() => ({
    title: text('binningTxt'),
    actions: [
      { label: text('searchText'), icon: 'search', onTap: () => typeUpc().then(runSearch) },
      { label: text('moreText'), icon: 'more', onTap: () => showBinMenu({ bin, sgln }) },
    ],
  }))
  screen.onEntered(() => {
    // Another bin has been taken in hand since, so the associate goes back one more screen.
    if (sgln !== screen.params.sgln) void screens.back()
  })

  void tellCutOffMoves(list.bin)

  // Gives the item to be listed, or nothing if it was not found, was put into the bin before or is
  // stocked right away.
  async function find(upc: string) {
    const found = await findItem(upc, sgln)
    if (!found) return
    const isListed = itemList.value.some(({ item }) => item.upc === found.item.item.upc)
    // The item may be in a bin already, from a request without a reply. Then the associate must not be asked to stock
    // it on the sales floor.
    if (!isListed && (await isPutBefore(found.item, list.bin))) return
    if (!(found.canBeStocked && (await isStockedNow(found.item)))) return found.item
  }

  const actions = (entry: ItemForBin): RowAction[] => {
    const { itemNbr, upc } = entry.item
    const move = () => void moveItem(entry, list, { appSection: SECTION })
    return [
      { name: text('printLabel'), onTap: () => $printerSetup.show({ context: 'item', id: itemNbr }) },
      { name: text('viewDetails'), onTap: () => void $stateLoader.go('item-lookup', { upc }) },
      ...(canMove(entry.inAnotherBinInd === 'true') ? [{ name: text('moveItem'), onTap: move }] : []),
    ]
  }

  // Returns true only once the items are handed in. Both quantity checks come first, so one
  // unreadable quantity holds back the whole list; `countOf` would take it for 0.
  async function binItems(): Promise<boolean> {
    if (await hasRefusedQuantity(itemList.value)) return false
    if (itemList.value.some(({ item }) => quantityOf(item.displayQuantity) === undefined)) {
      $kvToastr.error(text('errQuantityInvalid'), 5000)
      return false
    }
    const isDone = await handIn(list)
    if (isDone) itemList.value = []
    return isDone
  }

  /** Names the first listed item that was sent without a reply, and tells how many more there are. */
  function inDoubt() {
    const isListed = ({ about }: BinChange) =>
      itemList.value.some(({ item }) => about === inBin(sgln, item.upc))
    // With three matches the text is the first name and " (+2)", with one it is the name alone,
    // and with none it is undefined.
    const [first, ...others] = binned.all().filter(isListed)
    return first && first.name + (others.length ? ` (+${others.length})` : '')
  }

  async function finalizeBin() {
    if (!itemList.value.length) return void $kvBasicPopup.show({ msg: text('noItemsToBin') })
    // Handing in takes time and the associate may have left meanwhile; going back then would leave
    // the wrong screen.
    if ((await binItems()) && screen.inFront) void screens.back()
  }

  async function cancelBin() {
    if (itemList.value.length && !(await askAboutItems('cancel', 'confirmCancelBin', inDoubt()))) return
    // Emptied before going back, so that `unfinished` below finds nothing to ask about.
    itemList.value = []
    void screens.back()
  }

  screen.unfinished({
    isThere: () => !!itemList.value.length,
    async ask() {
      // A yes gives whatever `binItems` returns, so a failed hand-in counts as false. A no gives
      // true and any other answer false, so a question closed without a choice is not taken for a
      // no.
      const isWanted = await askAboutItems('binTxt', 'binningSaveChanges', inDoubt())
      return isWanted ? binItems() : isWanted === false
    },
  })

  return {
    bin,
    itemList,
    actions,
    finalizeBin,
    cancelBin,
  }
}
