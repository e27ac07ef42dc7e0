/*
 * Collects a description, a price, a department, a reason and a quantity for an item that has no
 * record to fill them in. A press of the footer turns on the hints while a field is missing, then
 * checks the quantity and asks for confirmation. After that, send passes the entry to the back end
 * and leaves the form, whatever status comes back.
 */
import { computed, reactive, ref } from 'vue'
import { $audio } from '@/core/device/audio'
import { typedNumber, type ShownQuantity } from '@/core/formats/quantity'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import type { MarkdownToZeroRequest } from '../../services/vesk.records'
import { VeskServices } from '../../services/vesk.services'
import { VeskDataService } from '../services/vesk-data.service'
import { enteredQuantity } from '../widgets/entered-quantity'
import { oneAtATime } from '@/kit/one-at-a-time'
import { veskPopUp } from '../widgets/vesk-popup/vesk-popup'

/** The form for writing off an item that is not on file and so can't be scanned. */
export function VeskMarkdownZero(screen: Screen<'vesk-markdown-zero'>) {
  const input = reactive({ itemDesc: '', price: '', department: '', reason: undefined as number | undefined })
  const quantity = ref<ShownQuantity | undefined>(1)
  const showsHints = ref(false)

  screen.header(() => ({ title: text('wasteEntry') }))
  screen.on('scanned', $audio.error)

  const onClickFooter = oneAtATime(async () => {
    const { reason, ...told } = input
    // The reason is kept apart because its empty value is undefined, while the other fields start
    // as ''. A price that isn't empty but can't be read as a number counts as missing too.
    const isMissing = Object.values(told).includes('') || typedNumber(told.price) === undefined
    showsHints.value = reason === undefined || isMissing
    // Testing the reason again narrows its type to a number for the request below.
    if (reason === undefined || showsHints.value) return
    const entered = await enteredQuantity(screen, quantity)
    if (entered && (await isMeant())) await send({ ...told, reason, quantity: entered })
  })

  async function send(data: MarkdownToZeroRequest) {
    const call = VeskServices.markdownToZeroService({ user: user.getUser(), data })
    const { statusCode } = await $oruLoading.during(call, { canCancel: false })
    if (statusCode === 200) {
      $kvToastr.warning(`${text('wasteEntryCreateTxt')}\n${text('markdownZeroNotRecorded')}`, 8000)
      // The associate may have left during the call, and must not be pulled away from another
      // screen.
      if (screen.inFront) void $stateLoader.go('vesk-waste-entry-scan')
      return
    }
    // A status other than 200 ends here. The form closes after the message has been answered.
    await veskPopUp.showAlert({
      title: text('markdownZeroError'),
      subTitle: text('itemConfigurationNotFound'),
    })
    if (screen.inFront) void screens.back()
  }

  return {
    input,
    quantity,
    reasons: computed(() => VeskDataService.reasonOptionsForWasteItemNotFile()),
    showsHints,
    onClickFooter,
  }
}

const isMeant = () =>
  veskPopUp.showConfirmPopup({
    title: text('markdownZeroTxt'),
    subTitle: `${text('confirmMarkdownTozero')}\n${text('markdownZeroNotRecorded')}`,
  })
