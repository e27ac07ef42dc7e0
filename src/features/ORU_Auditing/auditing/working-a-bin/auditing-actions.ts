/*
 * Builds the row buttons for one item of a bin's audit, and the sheet with further choices behind
 * the first button. Removing, printing, viewing and moving each hand over to a helper straight
 * away. Picking takes several steps: pickItem runs its checks and starts the pick flow, the flow
 * calls back with a quantity, and work sends the pick and brings the list up to date. All of these
 * steps share the one entry.
 */
import type { ItemForBin } from '@/back-end/adapters/item-for-bin'
import { quantityOf } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerToChange } from '@/kit/changes'
import { $kvActionSheet } from '@/kit/dialogs/show-action-sheet'
import type { RowAction } from '@/kit/lists/row-action'
import { inPopup } from '@/kit/telling'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { checkHeld, countAgain, expectHeld } from '@/shared/bins/bin-content'
import type { BinItemList } from '@/shared/bins/binned'
import { canMove, moveItem } from '@/shared/bins/move-item'
import { hasRefusedQuantity } from '@/shared/items/refused-quantity'
import type { useScannedItems } from '@/shared/bins/scanned-items'
import { formerPicks, pickFromCount } from '@/shared/picks/bin-picks'
import { $workPickFlow } from '@/shared/picks/work-pick-flow'

export const SECTION = 'AuditingMain'

type ScannedItems = Pick<ReturnType<typeof useScannedItems>, 'drop' | 'putBack'>

/** The actions for an item of the audit. Every item can be removed, as it may have been scanned by mistake. */
export function auditingActions(
  entry: ItemForBin,
  list: BinItemList<ItemForBin>,
  { drop, putBack }: ScannedItems,
): RowAction[] {
  const { item } = entry
  const print = () => $printerSetup.show({ context: 'item', id: item.itemNbr })
  const viewDetails = () => void $stateLoader.go('item-lookup', { upc: item.upc })
  const move = () => void moveItem(entry, list, { appSection: SECTION })

  /** Picks from the counted quantity, and not from the quantity in the store's records. */
  async function pickItem() {
    if (await hasRefusedQuantity([entry])) return
    const counted = list.countOf(entry)
    if (!counted) return $kvToastr.error(text('errQuantityInvalid'), 5000)
    const former = await formerPicks(list.bin, item.upc)
    // Only an empty list of former picks lets the flow start. A missing answer ends here too, so
    // an unanswered question is not taken for "none".
    if (!former || former.length) return
    // Called before the flow opens, while its result is awaited only when a quantity is handed in,
    // so the check spans the time that the dialog is open.
    const isUnchanged = checkHeld(list, entry)
    // If the check fails, this answers true without sending a pick, so true doesn't prove that
    // something was picked.
    const pick = async (quantity: number) => !(await isUnchanged()) || work(quantity, counted)
    $workPickFlow.start({ item, quantity: 0, pick })
  }

  async function work(quantity: number, counted: number): Promise<boolean> {
    const held = quantityOf(entry.currentBinQty)
    const { words, make } = pickFromCount(SECTION, list.bin, item, { counted, held, quantity })
    let isLost = false
    function lookAgain() {
      isLost = true
      countAgain(entry)
    }
    const picked = await answerToChange(words, make, inPopup('errPickFail'), { lookAgain })
    // Answers false after a plain failure. If lookAgain has run, the answer is true although no
    // pick is confirmed, and countAgain has been called for the entry.
    if (!picked) return isLost
    const left = picked.answer
    $kvToastr.success(text(left > 0 ? 'partPickSuccess' : 'pickSuccess'), 5000)
    // Must come before putBack and expectHeld, as both get the entry that holds this same item.
    // With an answer of 5 the row is put back showing 5; with 0 it is dropped.
    item.displayQuantity = left
    if (left > 0) {
      putBack(entry)
      void expectHeld(list, entry)
    } else drop(entry)
    return true
  }

  const showMoreItems = () =>
    $kvActionSheet.show({
      buttons: [
        { text: text('remove'), onTap: () => drop(entry) },
        { text: text('print'), onTap: print },
        { text: text('viewDetails'), onTap: viewDetails },
        { text: text('pickItem'), onTap: () => void pickItem() },
        ...(canMove(entry.inAnotherBinInd === 'true') ? [{ text: text('moveItem'), onTap: move }] : []),
      ],
    })

  return [
    { name: text('moreText'), onTap: showMoreItems },
    { name: text('viewDetails'), onTap: viewDetails },
    { name: text('pickItem'), onTap: () => void pickItem() },
  ]
}
