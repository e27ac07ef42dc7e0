import { bus } from '@/core/bus'
import { broadcast } from '@/core/events'
import { quantityOf } from '@/core/formats/quantity'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import type { UserDetails } from '@/core/user'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { updateShelfCap } from '@/shared/items/item-inventory-card/update-shelf-cap'
import { isQuantity, type Count } from './count'

/** Hands in another capacity of the shelf. False: the associate has been told why not, and has to see to it. */
export async function sendShelfCap({ info, shelfCap }: Count, counter: UserDetails): Promise<boolean> {
  const wanted = quantityOf(shelfCap.entered)
  if (!isQuantity(wanted)) return refuse('errEnterValidShelfCap')
  const outcome = await $oruLoading.during(updateShelfCap(info, wanted!, counter), { canCancel: false })
  if (outcome === 'failed') return refuse('errShelfCapUpdate')
  if (outcome === 'tooMuch') {
    void $kvBasicPopup.show({ msg: text('errMaxShelfCap') })
    return false
  }
  Object.assign(shelfCap, { former: shelfCap.known, known: wanted })
  return true
}

function refuse(key: 'errEnterValidShelfCap' | 'errShelfCapUpdate'): false {
  $kvToastr.success(text(key), 5000)
  return false
}

/** Tells section work and the item's screens. The associate hears of it with the count, if there was one. */
export function reportShelfCap({ info: { itemNbr }, shelfCap }: Count, upc = '', isAlone: boolean) {
  const { known: newQty, former: oldQty } = shelfCap
  if (isAlone) $kvToastr.success(text('shelfCapUpdated'))
  bus.emit('SHELF_CAP_EDIT_SYSTEM', { item: { upc, itemNbr, newQty, oldQty } })
  broadcast('shelfCapUpdated', newQty, oldQty, upc, itemNbr)
}
