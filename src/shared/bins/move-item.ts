import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { appScope } from '@/core/app-scope'
import { $kvToastr } from '@/core/overlays/toastr'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo, logged } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { inPopup } from '@/kit/telling'
import { hasRefusedQuantity } from '../items/refused-quantity'
import { checkHeld } from './bin-content'
import type { ListedBin } from './bin-selection'
import { settleList, type BinItemList, type ListedEntry } from './binned'

/** An item that another screen wants to move, and the bins that it can go to. */
export interface ItemToMove {
  binList: readonly ListedBin[]
  item: ListedEntry
  /** The item's list. If it is a count, the item is also taken out of its present bin. */
  list: BinItemList
  qty: number
  /** Ask before the item goes into a bin that was counted ahead of the annual inventory. */
  asksAboutPrecount?: boolean
}

interface MoveOptions extends Pick<ItemToMove, 'asksAboutPrecount'> {
  appSection: string
}

/** Items can't be moved between bins in a club, which moves whole pallets. */
export const canMove = (isInAnotherBin: boolean) => isInAnotherBin && appScope.isKorvoOrTallis === 'Korvo'

/** Lets the associate move an item to another of its bins. "itemMovedSuccess" then updates the item's list. */
export async function moveItem<Entry extends ListedEntry>(
  item: Entry,
  list: BinItemList<Entry>,
  { appSection, asksAboutPrecount }: MoveOptions,
) {
  if (await hasRefusedQuantity([item])) return
  const { upc } = item.item
  const put = await settleList(list, { upc })
  if (!put || put.length) return
  const qty = list.countOf(item)
  if (!qty) return $kvToastr.error(text('errQuantityInvalid'), 5000)
  const isUnchanged = list.isCount && checkHeld(list, item)
  const asked = { upc, isBackroom: true, isSalesFloor: false }
  const places = await answerTo(
    logged(appSection, ItemLookupServicesPublic.GetProductLocations, asked),
    inPopup('errItemLoc'),
  )
  if (!places || (isUnchanged && !(await isUnchanged()))) return
  const binList = places.backroom
  if (!binList.length) return void $kvBasicPopup.show({ msg: text('errNoItemLoc') })
  const binListObject = { binList, item, list, qty, asksAboutPrecount }
  void $stateLoader.go('moveItemBinList', { binListObject })
}
