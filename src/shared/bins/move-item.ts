import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { appScope } from '@/core/app-scope'
import { $kvToastr } from '@/core/overlays/toastr'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo, logged } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { inPopup } from '@/kit/telling'
import type { ListedBin } from './bin-selection'
import { settleList, type BinItemList, type ListedEntry } from './binned'

/** An item of another screen's list, and the bins in which it lies. */
export interface ItemToMove {
  binList: readonly ListedBin[]
  item: ListedEntry
  /** The list. If it is a count, the item lies in its bin and is taken out of it. */
  list: BinItemList
  qty: number
  /** The other bin may have been counted ahead of the annual inventory. */
  asksAboutPrecount?: boolean
}

interface MoveOptions extends Pick<ItemToMove, 'asksAboutPrecount'> {
  appSection: string
}

/** A club moves whole pallets. */
export const canMove = (isInAnotherBin: boolean) => isInAnotherBin && appScope.isKorvoOrTallis === 'Korvo'

/** Lets the associate put an item of a list into another of its bins. "itemMovedSuccess" tells the list of it. */
export async function moveItem<Entry extends ListedEntry>(
  item: Entry,
  list: BinItemList<Entry>,
  { appSection, asksAboutPrecount }: MoveOptions,
) {
  const { upc } = item.item
  const put = await settleList(list, { upc })
  if (!put || put.length) return
  const qty = list.countOf(item)
  if (!qty) return $kvToastr.error(text('errQuantityInvalid'), 5000)
  const asked = { upc, isBackroom: true, isSalesFloor: false }
  const places = await answerTo(
    logged(appSection, ItemLookupServicesPublic.GetProductLocations, asked),
    inPopup('errItemLoc'),
  )
  if (!places) return
  const binList = places.backroom
  if (!binList.length) return void $kvBasicPopup.show({ msg: text('errNoItemLoc') })
  const binListObject = { binList, item, list, qty, asksAboutPrecount }
  void $stateLoader.go('moveItemBinList', { binListObject })
}
