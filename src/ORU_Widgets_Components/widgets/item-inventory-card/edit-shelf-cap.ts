/*
 * Lets the associate change an item's shelf capacity in a popup and sends the new number to the
 * server. The popup's form and its save button share one reactive record, from which the number is
 * read at the tap. The caller's item is written to only after the server has accepted the change.
 */
import { reactive } from 'vue'
import { quantityOf } from '@/ORU_Mobile/core/quantity'
import { text } from '@/ORU_Mobile/core/text'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import { ItemUpdateServicesPublic } from '@/ORU_SOAPClient/services/itemUpdate.service.public'
import { $kvTemplatePopup } from '../../components/template-popup/kv-template-popup'
import { $kvToastr } from '../../components/toastr'
import { user } from '../../components/user/user'
import ShelfCapForm from './shelf-cap-form.vue'
import type { StockedItem } from './stocked-item'

const TOAST_MS = 2000

/** Asks for an item's shelf capacity and changes it at once. */
export async function editShelfCap(item: StockedItem) {
  const wanted = await askForShelfCap(item)
  // With a capacity of 12, saving 12 sends nothing and saving 15 sends 15. A capacity that does
  // not read as a number becomes NaN, so whatever is saved then counts as a change.
  if (wanted !== undefined && wanted !== Number(item.shelfCapQty)) await change(item, wanted)
}

/** Nothing when the associate leaves it as it is. */
async function askForShelfCap({ shelfCapQty, casePackQty }: StockedItem) {
  const edited = reactive({ shelfCap: quantityOf(shelfCapQty) })
  // Set by the save button alone, so cancelling leaves it undefined.
  let wanted: number | undefined
  await $kvTemplatePopup.show({
    holdsScans: true,
    title: `${text('change')} ${text('shelfCapText')}`,
    content: { component: ShelfCapForm, props: { edited, casePackQty } },
    leftText: text('cancel').toUpperCase(),
    rightText: text('save').toUpperCase(),
    rightTap(event) {
      wanted = quantityOf(edited.shelfCap)
      if (wanted !== undefined) return
      event.preventDefault()
      $kvToastr.error(text('errEnterValidShelfCap'), TOAST_MS)
    },
  })
  return wanted
}

async function change(item: StockedItem, shelfCap: number) {
  // `update` turns a failed call into false, so this one check covers refusals and errors alike.
  const isChanged = await $oruLoading.during(update(item, shelfCap), { canCancel: false })
  if (!isChanged) return $kvToastr.error(text('errShelfCapUpdate'), TOAST_MS)
  item.shelfCapQty = shelfCap
  $kvToastr.success(text('updatesSaved'), TOAST_MS)
}

/** The server also refuses in answers that count as successful. */
async function update({ upc, itemNbr }: StockedItem, shelfCap: number): Promise<boolean> {
  try {
    const { code, description } = await ItemUpdateServicesPublic.UpdateProductLocationCapacity({
      user: user.getUser(),
      upc,
      itemNbr,
      shelfCap,
    })
    const isRefused = ['404', '424', '500'].includes(String(code))
    // The code may come as a number or as text. An answer with neither code nor description counts
    // as accepted.
    return !isRefused && String(description).toLowerCase() !== 'unable to update shelf cap'
  } catch {
    return false
  }
}
