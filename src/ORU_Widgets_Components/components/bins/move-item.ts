/*
 * Checks the quantity, asks the back end for the item's backroom places and opens the screen that
 * lists them. Each step returns early when it gives nothing to go on with, so that screen opens
 * only with a usable quantity and at least one bin.
 */
import type { ItemToMove } from '@/ORU_Binning/binning/move-item-bin-list.controller'
import { answerTo, logged } from '@/ORU_Mobile/core/ask-back-end'
import { quantityOf } from '@/ORU_Mobile/core/quantity'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { inPopup } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { ItemLookupServicesPublic } from '@/ORU_SOAPClient/services/itemLookup.service.public'
import { $kvBasicPopup } from '../basic-popup/kv-basic-popup'
import { $kvToastr } from '../toastr'

/** Lets the associate put an item of a list into another of its bins. "itemMovedSuccess" tells the list of it. */
export async function moveItem(moved: Omit<ItemToMove, 'binList'>, appSection: string) {
  const qty = quantityOf(moved.qty)
  // A quantity of zero ends here, before the back end is asked.
  if (!qty) return $kvToastr.success(text('errQuantityInvalid'), 5000)
  const asked = { upc: moved.item.item.upc, isBackroom: true, isSalesFloor: false }
  const places = await answerTo(
    logged(appSection, ItemLookupServicesPublic.GetProductLocations, asked),
    inPopup('errItemLoc'),
  )
  // The popup has dealt with a failed call, so this is kept apart from an answer without backroom
  // places, which gets its own message.
  if (!places) return
  if (!places.backroom.length) return void $kvBasicPopup.show({ msg: text('errNoItemLoc') })
  // The checked qty comes after the spread, so it replaces the one that was passed in.
  void $stateLoader.go('moveItemBinList', { binListObject: { ...moved, qty, binList: places.backroom } })
}
