import { bus } from '@/core/bus'
import { broadcast } from '@/core/events'
import { quantityOf } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { succeeds } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { isTooMuch, updateShelfCap } from '@/shared/items/item-inventory-card/update-shelf-cap'
import { isQuantity, type Count } from './count'

/** Hands in another capacity of the shelf. False: the associate has been told why not, and has to see to it. */
export async function sendShelfCap({ info, shelfCap }: Count): Promise<boolean> {
  const wanted = quantityOf(shelfCap.entered)
  if (!isQuantity(wanted)) {
    $kvToastr.error(text('errEnterValidShelfCap'), 5000)
    return false
  }
  const change = updateShelfCap(info, wanted!)
  const lookAgain = () => broadcast('itemChanged', info.itemNbr)
  const isUpdated = await succeeds(info.description || info.itemNbr, change, tellWhy, {
    canCancel: false,
    lookAgain,
  })
  if (isUpdated) Object.assign(shelfCap, { former: shelfCap.known, known: wanted })
  return isUpdated
}

function tellWhy(failure: unknown) {
  if (!isTooMuch(failure)) return 'errShelfCapUpdate'
  void $kvBasicPopup.show({ msg: text('errMaxShelfCap') })
}

/** Tells section work and the item's screens. The associate hears of it with the count, if there was one. */
export function reportShelfCap({ info: { itemNbr }, shelfCap }: Count, upc = '', isAlone: boolean) {
  const { known: newQty, former: oldQty } = shelfCap
  if (isAlone) $kvToastr.success(text('shelfCapUpdated'))
  bus.emit('SHELF_CAP_EDIT_SYSTEM', { item: { upc, itemNbr, newQty, oldQty } })
  broadcast('shelfCapUpdated', newQty, oldQty, upc, itemNbr)
}
