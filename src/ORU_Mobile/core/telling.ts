import { wasCancelled } from '@/ORU_SOAPClient/service-error'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import type { Screen } from './screens/screen'
import { screens } from './screens/screens'
import { text, type TextKey } from './text'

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
