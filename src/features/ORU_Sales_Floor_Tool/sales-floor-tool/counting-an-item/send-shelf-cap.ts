import { bus } from '@/core/bus'
import { broadcast } from '@/core/events'
import { quantityOf } from '@/core/formats/quantity'
import { explained } from '@/core/overlays/reason'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { repeatable, succeeds, UNCLEAR_MS } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { isTooMuch, shelfCapText, updateShelfCap } from '@/shared/items/item-inventory-card/update-shelf-cap'
import { isQuantity, type Count } from './count'

/** Sends a changed shelf capacity. Resolves to false if it was not saved. The associate has then been told why. */
export async function sendShelfCap(count: Count): Promise<boolean> {
  const { info, shelfCap } = count
  const wanted = quantityOf(shelfCap.entered)
  if (!isQuantity(wanted)) {
    $kvToastr.error(text('errEnterValidShelfCap'), 5000)
    return false
  }
  Object.assign(count, { isUnclear: false, shelfCapFailure: undefined })
  const words = repeatable(shelfCapText(info, wanted!))
  const tellWhy = (failure: unknown) => {
    count.shelfCapFailure = explained(text('errShelfCapUpdate'))
    if (!isTooMuch(failure)) return 'errShelfCapUpdate'
    void $kvBasicPopup.show({ msg: text('errMaxShelfCap') })
  }
  const isUpdated = await succeeds(words, () => updateShelfCap(info, wanted!), tellWhy, {
    canCancel: false,
    lookAgain: () => broadcast('itemChanged', info.itemNbr),
    tellUnclear(said) {
      Object.assign(count, { isUnclear: true, shelfCapFailure: said })
      $kvToastr.warning(said, UNCLEAR_MS)
    },
  })
  if (isUpdated) Object.assign(shelfCap, { former: shelfCap.known, known: wanted })
  return isUpdated
}

/**
 * Tells section work and the other screens of the item. If there was a count, its message also tells the associate.
 */
export function reportShelfCap({ info: { itemNbr }, shelfCap }: Count, upc = '', isAlone: boolean) {
  const { known: newQty, former: oldQty } = shelfCap
  if (isAlone) $kvToastr.success(text('shelfCapUpdated'))
  bus.broadcast('SHELF_CAP_EDIT_SYSTEM', { item: { upc, itemNbr, newQty, oldQty } })
  broadcast('shelfCapUpdated', newQty, oldQty, upc, itemNbr)
}
