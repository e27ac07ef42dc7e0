import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { text, type TextKey } from '@/ORU_Mobile/core/text'
import { wasCancelled, type ServiceError } from '@/ORU_SOAPClient/service-error'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'

/** Says why there is nothing to do here, and leads back. */
export async function tellAndLeave(screen: Screen, msg: string, leave = () => screens.back()) {
  if (!screen.inFront) return
  await $kvBasicPopup.show({ msg })
  if (screen.inFront) await leave()
}

/** For a failure that is to be read before the associate goes on. */
export const inPopup =
  (...keys: TextKey[]) =>
  async (failure: unknown) => {
    if (!wasCancelled(failure)) await $kvBasicPopup.show({ msg: keys.map((key) => text(key)).join('') })
  }

/** For a change. One that the associate gave up may have been made all the same. */
export const unconfirmedOr =
  <T>(whenRefused: (failure: unknown) => T) =>
  (failure: unknown) => {
    if (!wasCancelled(failure)) return whenRefused(failure)
    $kvToastr.success(text('locationNotConfirmed'), 5000)
  }

/** Said of a new zone or aisle. An empty reply has the same code, but as a number. */
export const alreadyExists = (failure: unknown) => (failure as ServiceError).errorCode === '-1'
