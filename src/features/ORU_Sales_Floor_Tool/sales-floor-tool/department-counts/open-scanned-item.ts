import type { OruItemInfo } from '@/back-end/adapters/item-info'
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { wasCancelled } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo, logged } from '@/kit/ask-back-end'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { lookUpTyped } from '@/shared/items/typed-number'
import type { ItemCountDetails } from '../../services/adapters/activity-adapter.service'
import { openCount } from './open-count'

interface Place {
  screen: Screen
  dept: string
  isMultiItem: boolean
  /** A scan counts one unit. A typed number only opens the item. */
  isScanned: boolean
}

/**
 * Opens an item that was scanned or typed on the sales floor. A listed item opens its count, any other its
 * information.
 */
export async function openScannedItem(upc: number, listed: readonly ItemCountDetails[], place: Place) {
  const found =
    listed.find(({ itemInfo }) => itemInfo.upc === upc) ??
    listed.find(({ itemInfo }) => Number(itemInfo.itemNbr) === upc)
  if (found) {
    const { isCounted, qty } = found.salesFloor
    return openCount({ upc, isItemCounted: isCounted, countedQty: qty, isScanned: place.isScanned })
  }
  return searchCrossReference(upc, listed, place)
}

/** If the list contains another package of the same item, the two are counted together. */
async function searchCrossReference(wanted: number, listed: readonly ItemCountDetails[], place: Place) {
  const { screen, isMultiItem, isScanned } = place
  const lookUp = async (upc: number) => {
    const { oruItemInfo } = await logged('Counts', PickingServicesPublic.GetOruItemInfoForUPC, { upc })
    return { upc, item: oruItemInfo }
  }
  const answer = await answerTo(isScanned ? lookUp(wanted) : lookUpTyped(wanted, lookUp), (failure) => {
    if (!screen.inFront) return
    if (!isMultiItem || wasCancelled(failure)) return void showItem(wanted, !isScanned || undefined)
    $kvToastr.error(text('invalidUPCItemNbr'), 3000)
  })
  if (!answer || !screen.inFront) return
  const { upc, item } = answer
  if (listed.some(({ itemInfo }) => Number(itemInfo.itemNbr) === Number(item.primeItemNbr)))
    return openCount(isMultiItem ? { upc, isScanned } : { upc })
  if (!isMultiItem) return void showItem(upc)
  offerItemInfo(isOfDepartment(item, place), upc)
}

/** Offers to show the information of an item that can't be counted here. */
export function offerItemInfo(isOfDepartment: boolean, upc: string | number) {
  $kvAdvPopup.show({
    ...(isOfDepartment ? noCounts() : otherDepartment()),
    rightText: text('yesText'),
    rightTap: () => void showItem(upc),
  })
}

const showItem = (upc: string | number, isTyped?: boolean) => $stateLoader.go('item-lookup', { upc, isTyped })

const isOfDepartment = ({ acctDeptNbr }: OruItemInfo, { dept }: Place) =>
  dept === 'all' || dept.split(',').some((own) => Number(own) === Number(acctDeptNbr))

const noCounts = () => ({ title: text('noCountsTxt'), msg: text('noCountsErrorMsg') })

const otherDepartment = () =>
  appScope.isKorvoOrTallis === 'Tallis'
    ? { title: text('diffCatgTxt'), msg: text('diffCatgMsg') }
    : { title: text('diffDeptTxt'), msg: text('diffDeptMsg') }
