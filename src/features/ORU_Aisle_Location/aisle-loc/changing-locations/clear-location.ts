/*
 * Asks in a popup what to clear from a location, then sends the request if the location still
 * matches what was shown. The choices live in a reactive object that the popup's component and the
 * button handler share. The handler turns them into one number and starts clear, which doesn't
 * hold up the popup.
 */
import { reactive } from 'vue'
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { failedWith, type ServiceError } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { answerToChange, seenAt } from '@/kit/changes'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { inPopup } from '@/kit/telling'
import type { AisleLocation } from '../aisle-location'
import ClearLocation from './clear-location.vue'

/** The text keys for the kind of location, the title of the popup and the error message. */
interface Texts {
  name: TextKey
  clearTitle: TextKey
  clearFailed: TextKey
}

/** Asks what to clear from a location. Clears it only if the location is still as shown. */
export function clearLocation(location: AisleLocation, texts: Texts, isAsShown: () => Promise<boolean>) {
  const { name, clearTitle } = texts
  const chosen = reactive({ flexSales: false, modRes: false })
  void $kvTemplatePopup.show({
    title: text(clearTitle),
    content: { component: ClearLocation, props: { kind: name, name: location.fullName, chosen } },
    holdsScans: true,
    rightText: text('clearText'),
    rightType: 'bad',
    rightTap(event) {
      // Each choice has its own bit: flexSales alone gives 1, modRes alone 2 and both 3. With 0
      // nothing was chosen, so the popup stays open and an error is shown.
      const clearInd = Number(chosen.flexSales) + 2 * Number(chosen.modRes)
      if (clearInd) return void clear(location, clearInd, texts, isAsShown)
      event.preventDefault()
      $kvToastr.error(text('itemClearText'), 3500)
    },
  })
}

async function clear(
  { id: locationID, fullName }: AisleLocation,
  clearInd: number,
  { clearTitle, clearFailed }: Texts,
  isAsShown: () => Promise<boolean>,
) {
  // Checked after the confirmation, because the location may have changed while the popup was
  // open.
  if (!(await isAsShown())) return
  const options = { user: user.getUser(), locationID, clearInd }
  const send = () => AisleLocationServicesPublic.ALClearLocation(options)
  const name = `${fullName} (${text(clearTitle)})`
  const cleared = await answerToChange(seenAt(name, fullName), send, (failure) => {
    if (!failedWith(failure, 404)) return inPopup(clearFailed)(failure)
    // A 404 alone doesn't mean that the location was empty; the description in the reply decides
    // between an error and a mere notice.
    if (!wasEmpty(failure)) return 'AlLocClearError'
    $kvToastr.info(text('NoSectionsToClear'), 5000)
  })
  // The back end's own message is preferred. Without one, a general text that contains the name is
  // shown.
  if (cleared) $kvToastr.success(cleared.answer ?? text('wasRecorded', { '^^^': name }), 5000)
}

const wasEmpty = (failure: unknown) =>
  ['No records found for the given section', 'Location is empty'].includes(
    (failure as ServiceError).errorDesc ?? '',
  )
