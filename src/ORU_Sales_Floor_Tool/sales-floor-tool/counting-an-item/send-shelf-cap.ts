import { bus } from '@/ORU_Mobile/core/bus'
import { broadcast } from '@/ORU_Mobile/core/events'
import { quantityOf } from '@/ORU_Mobile/core/quantity'
import { text } from '@/ORU_Mobile/core/text'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import type { UserDetails } from '@/ORU_Widgets_Components/components/user/user'
import { updateShelfCap } from '@/ORU_Widgets_Components/widgets/item-inventory-card/update-shelf-cap'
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
