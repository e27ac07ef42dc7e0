import { computed, ref } from 'vue'
import { wasRefused } from '@/back-end/service-error'
import type { ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { VeskDataService } from '../services/vesk-data.service'
import { enteredQuantity } from '../widgets/entered-quantity'
import { leave, toldOf } from '../widgets/leave'
import { oneAtATime } from '../widgets/one-at-a-time'
import { veskPopUp } from '../widgets/vesk-popup/vesk-popup'
import { sendWasteEntry } from './waste-entry'

/** Writes off what can't be sold of an item. */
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
  const told = toldOf(item, screen)
  const reasons = computed(() =>
    VeskDataService.damageCodeOptionsForWasteEntry(user.getUser().country, itemTypeClassification),
  )
  const isReasonMissing = computed(() => !!reasons.value.length && reason.value === undefined)

  screen.header(() => ({ title: text('wasteEntry') }))

  const onClickFooter = oneAtATime(async () => {
    wasPressed.value = true
    if (isReasonMissing.value) return
    const entered = await enteredQuantity(quantity, 1)
    if (!entered) return
    if (thresholdValue > 0 && entered > thresholdValue && !(await isMeant())) quantity.value = undefined
    else await createEntry(entered)
  })

  async function createEntry(entered: number) {
    const answer = await answerTo(sendWasteEntry(item, entered, reason.value ?? null), (failure) =>
      tellFailure(wasRefused(failure) ? 'wasteEntryFailed' : 'wasteEntryNotConfirmed'),
    )
    if (!answer) return
    if (answer.status !== 200) return tellFailure('wasteEntryFailed')
    $kvToastr.success(told('wasteEntryCreateTxt'), 3000)
    leave(screen, () => void $stateLoader.go('vesk-waste-entry-scan'))
  }

  const tellFailure = (key: TextKey) =>
    void veskPopUp.showAlert({ title: told('wasteEntryError'), subTitle: text(key) })

  return {
    item,
    quantity,
    variableWeight,
    /** Its label or its barcode tells how much it is. */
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
