import { answerTo, logged } from '@/ORU_Mobile/core/ask-back-end'
import { quantityOf } from '@/ORU_Mobile/core/quantity'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import { $printerSetup } from '@/ORU_Printing/printing/printer-setup.service'
import type { ItemForBin } from '@/ORU_SOAPClient/adapters/item-for-bin'
import { wasCancelled, wasUnanswered } from '@/ORU_SOAPClient/service-error'
import { PickingServicesPublic } from '@/ORU_SOAPClient/services/picking.service.public'
import { $kvActionSheet } from '@/ORU_Widgets_Components/components/action-sheet/kv-action-sheet'
import { moveItem } from '@/ORU_Widgets_Components/components/bins/move-item'
import type { useScannedItems } from '@/ORU_Widgets_Components/components/bins/scanned-items'
import type { RowAction } from '@/ORU_Widgets_Components/components/swipe-row/row-action'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { tellNotPicked } from '@/ORU_Widgets_Components/widgets/work-pick/pick-failure'
import { $workPickFlow } from '@/ORU_Widgets_Components/widgets/work-pick/work-pick-flow.service'
import { SECTION } from './open-audit'

type ScannedItems = Pick<ReturnType<typeof useScannedItems>, 'drop' | 'putBack'>

/** What can be done with an item of the audit. Any may be scanned by mistake, and must not be counted then. */
export function itemActions(entry: ItemForBin, sgln: string, { drop, putBack }: ScannedItems): RowAction[] {
  const { item } = entry
  const print = () => $printerSetup.show({ context: 'item', id: item.itemNbr })
  const viewDetails = () => void $stateLoader.go('item-lookup', { upc: item.upc })
  const move = () =>
    void moveItem(
      { item: entry, fromSgln: sgln, qty: item.displayQuantity, fromState: 'auditingMain' },
      SECTION,
    )

  /** The back end takes the pick from what was counted. */
  function pickItem() {
    const counted = quantityOf(item.displayQuantity)
    if (!counted) return $kvToastr.success(text('errQuantityInvalid'), 5000)
    $workPickFlow.start({ item, quantity: 0, pick: (quantity) => work(quantity, counted) })
  }

  async function work(pickQty: number, currentUserInputQty: number): Promise<boolean> {
    const call = logged(SECTION, PickingServicesPublic.WorkUserPick, {
      sgln,
      upc: item.upc,
      currentUserInputQty,
      pickQty,
      pickableQtyFromBin: 0,
      pickedByOruRule: 0,
    })
    let isLost = false
    const worked = await answerTo(call, (failure) => {
      isLost = wasUnanswered(failure)
      if (!wasCancelled(failure)) void tellNotPicked(failure)
    })
    // What got no answer may be picked all the same. It must not be picked twice.
    if (!worked) return isLost
    const left = parseInt(worked.itemQtyToDisplay)
    $kvToastr.success(text(left > 0 ? 'partPickSuccess' : 'pickSuccess'), 5000)
    item.displayQuantity = left
    if (left > 0) putBack(entry)
    else drop(entry)
    return true
  }

  const showMoreItems = () =>
    $kvActionSheet.show({
      buttons: [
        { text: text('remove'), onTap: () => drop(entry) },
        { text: text('print'), onTap: print },
        { text: text('viewDetails'), onTap: viewDetails },
        { text: text('pickItem'), onTap: pickItem },
        ...(entry.inAnotherBinInd === 'true' ? [{ text: text('moveItem'), onTap: move }] : []),
      ],
    })

  return [
    { name: text('moreText'), onTap: showMoreItems },
    { name: text('viewDetails'), onTap: viewDetails },
    { name: text('pickItem'), onTap: pickItem },
  ]
}
