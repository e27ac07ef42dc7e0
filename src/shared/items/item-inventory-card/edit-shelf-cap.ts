/*
 * Lets the associate correct an item's shelf capacity and sends the new one to the back end. The
 * popup yields a quantity, the current capacity is read again to detect a change made meanwhile,
 * and then the update is sent. The item's record takes the new capacity after the update has
 * succeeded.
 */
import { reactive } from 'vue'
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { broadcast } from '@/core/events'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { unlogged } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'
import { isStillTrue } from '@/kit/still-true'
import ShelfCapForm from './shelf-cap-form.vue'
import type { StockedItem } from './stocked-item'
import { shelfCapText, updateShelfCap } from './update-shelf-cap'

const TOAST_MS = 2000

/** Asks for an item's shelf capacity and saves it. */
export async function editShelfCap(item: StockedItem) {
  const wanted = await askForShelfCap(item)
  // The capacity on the record may be a string, so it is converted before the comparison. An
  // unchanged capacity sends nothing.
  if (wanted !== undefined && wanted !== Number(item.shelfCapQty)) await change(item, wanted)
}

/** Resolves to undefined if the associate cancels. */
async function askForShelfCap({ shelfCapQty, casePackQty }: StockedItem) {
  const edited = reactive<{ entered?: ShownQuantity; refusedEntry?: string }>({
    entered: quantityOf(shelfCapQty),
  })
  let wanted: number | undefined
  await $kvTemplatePopup.show({
    holdsScans: true,
    title: text('changeShelfCap'),
    content: { component: ShelfCapForm, props: { edited, casePackQty } },
    leftText: text('cancel').toUpperCase(),
    rightText: text('save').toUpperCase(),
    // An entry without a valid quantity leaves `wanted` undefined, which the caller would take for
    // a cancellation, so the tap's default is prevented. The general message appears if
    // `tellRefusedEntry` has not told anything.
    rightTap(event) {
      wanted = quantityOf(edited.entered)
      if (wanted !== undefined) return
      event.preventDefault()
      if (!tellRefusedEntry(edited, 'errEnterValidShelfCap'))
        $kvToastr.error(text('errEnterValidShelfCap'), TOAST_MS)
    },
  })
  return wanted
}

/**
 * Whether the shelf capacity is still the one on the screen. A colleague may have changed it. If they have already
 * set the wanted one, nothing is lost.
 */
const isShelfCapTrue = (item: StockedItem, wanted: number) =>
  isStillTrue({
    shown: Number(item.shelfCapQty),
    // With 10 on the screen and 12 wanted, a stored 12 is reported as 10 and so passes as
    // unchanged. A stored 11 is returned as it is and counts as new.
    async read() {
      const { upc } = item
      const { shelfCapQty } = await unlogged(PickingServicesPublic.GetOruItemInfoForUPC, { upc })
      const now = shelfCapQty.quantity.amount
      return now === wanted ? Number(item.shelfCapQty) : now
    },
    whenNew(now) {
      item.shelfCapQty = now
      return shelfCapText(item, now)
    },
    whenFailed: 'errShelfCapUpdate',
  })

/**
 * A repetition starts here again, so the stored capacity is checked anew before each sending.
 */
async function change(item: StockedItem, shelfCap: number) {
  if (!(await isShelfCapTrue(item, shelfCap))) return
  const isUpdated = await succeeds(
    repeatable(shelfCapText(item, shelfCap), () => void change(item, shelfCap)),
    () => updateShelfCap(item, shelfCap),
    () => $kvToastr.error(text('errShelfCapUpdate'), TOAST_MS),
    { canCancel: false, lookAgain: () => broadcast('itemChanged', item.itemNbr) },
  )
  if (!isUpdated) return
  item.shelfCapQty = shelfCap
  $kvToastr.success(text('updatesSaved'), TOAST_MS)
}
