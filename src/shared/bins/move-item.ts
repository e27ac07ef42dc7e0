import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { quantityOf } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import type { ItemToMove } from '@/features/ORU_Binning/binning/move-item-bin-list.controller'
import { answerTo, logged } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { inPopup } from '@/kit/telling'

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
