/*
 * Collects a quantity and, where the item has reasons to offer, a reason, and records the item as
 * waste. A press of the footer checks the reason first, then the quantity, then asks about an
 * unusually large number. createEntry checks the price again before it records anything, and
 * returns to the scanner of waste entries on success. After a failure the form stays open with its
 * input.
 */
import { computed, ref } from 'vue'
import { wasCancelled } from '@/back-end/service-error'
import { $audio } from '@/core/device/audio'
import type { ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { record, wasteEntries } from '../services/record'
import { isStillPriced } from '../services/still-priced'
import { VeskDataService } from '../services/vesk-data.service'
import { enteredQuantity } from '../widgets/entered-quantity'
import { oneAtATime } from '@/kit/one-at-a-time'
import { veskPopUp } from '../widgets/vesk-popup/vesk-popup'
import { sendWasteEntry } from './waste-entry'

/** The form for writing off an item that can't be sold. */
export function VeskWasteItemEntry(screen: Screen<'vesk-waste-item-entry'>) {
  const item = screen.params.item!
  const {
    variableWeight,
    thresholdValue = 0,
    replenishedByUnit,
    uom,
    itemTypeClassification,
  } = item.configDetails
  const quantity = ref<ShownQuantity | undefined>(1)
  const reason = ref<number>()
  const wasPressed = ref(false)
  const reasons = computed(() =>
    VeskDataService.damageCodeOptionsForWasteEntry(user.getUser().country, itemTypeClassification),
  )
  // If no reasons are offered for the item, none is required, and the entry is sent with null.
  const isReasonMissing = computed(() => !!reasons.value.length && reason.value === undefined)

  screen.header(() => ({ title: text('wasteEntry') }))
  screen.on('scanned', $audio.error)

  const onClickFooter = oneAtATime(async () => {
    // Stays true after the first press, so the hint comes and goes with the reason from then on
    // and isn't shown on a fresh form.
    wasPressed.value = true
    if (isReasonMissing.value) return
    const entered = await enteredQuantity(screen, quantity, 1)
    if (!entered) return
    // A threshold of 20 lets 20 pass and asks from above that. A threshold of 0, which is also the
    // default, turns the question off. Declining clears the field.
    if (thresholdValue > 0 && entered > thresholdValue && !(await isMeant())) quantity.value = undefined
    else await createEntry(entered)
  })

  async function createEntry(entered: number) {
    // Awaited before recording, so an item that fails this check leaves no entry behind.
    if (!(await isStillPriced(item, whenUnread))) return
    const send = () => sendWasteEntry(item, entered, reason.value ?? null)
    if (!(await record(wasteEntries, { item, quantity: entered, send, whenRefused }))) return
    $kvToastr.success(text('wasteEntryCreateTxt'), 3000)
    if (screen.inFront) void $stateLoader.go('vesk-waste-entry-scan')
  }

  const whenRefused = () =>
    veskPopUp.showAlert({ title: text('wasteEntryError'), subTitle: text('wasteEntryFailed') })

  // The right side runs just for failures that aren't cancellations, so a cancelled call shows no
  // error.
  const whenUnread = (failure: unknown) => void (wasCancelled(failure) || whenRefused())

  // For isFixed, an item of fixed weight with its price in the barcode can still be changed if its
  // unit is 'EA' and replenishedByUnit isn't set.
  return {
    item,
    quantity,
    variableWeight,
    /** The associate can't change a quantity that the label or the barcode determines. */
    isFixed: variableWeight
      ? !!item.veskBarcodeData || item.isPriceEmbedded
      : item.isPriceEmbedded && (!!replenishedByUnit || uom !== 'EA'),
    reasons,
    reason,
    showsHint: computed(() => wasPressed.value && isReasonMissing.value),
    onClickFooter,
  }
}

const isMeant = () =>
  veskPopUp.showConfirmPopup({
    title: text('veskLargeQtyText'),
    subTitle: `${text('doYouStillWantToContinueTo')} ${text('createEntryTxt')}?`,
  })
