import type { ItemToBin } from '@/back-end/adapters/item-for-bin'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo, logged } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { inPopup } from '@/kit/telling'
import type { ListedBin } from './bin-selection'

/** An item of another screen's list, and the bins in which it lies. */
export interface ItemToMove {
  binList: readonly ListedBin[]
  item: {
    item: ItemToBin
    itemInfo?: ItemToBin
    /** Out of the bin in hand, and in no other yet. */
    isTakenOut?: boolean
    /** A change of a bin that got no answer, and how to find out whether it came about. */
    unanswered?: { sgln: string; isMade: () => Promise<boolean> }
  }
  /** The bin in hand. */
  fromSgln: string
  qty?: ShownQuantity
  /** Only what is capped is in the bin in hand already, and has to be taken out of it. */
  fromState: 'binningMain' | 'auditingMain' | 'backroomToolMain'
}

/** Lets the associate put an item of a list into another of its bins. "itemMovedSuccess" tells the list of it. */
export async function moveItem(moved: Omit<ItemToMove, 'binList'>, appSection: string) {
  const qty = quantityOf(moved.qty)
  if (!qty) return $kvToastr.success(text('errQuantityInvalid'), 5000)
  const asked = { upc: moved.item.item.upc, isBackroom: true, isSalesFloor: false }
  const places = await answerTo(
    logged(appSection, ItemLookupServicesPublic.GetProductLocations, asked),
    inPopup('errItemLoc'),
  )
  if (!places) return
  if (!places.backroom.length) return void $kvBasicPopup.show({ msg: text('errNoItemLoc') })
  void $stateLoader.go('moveItemBinList', { binListObject: { ...moved, qty, binList: places.backroom } })
}
