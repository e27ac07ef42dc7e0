import { nextTick } from 'vue'
import { wasCancelled } from '@/back-end/service-error'
import { $kvToastr, toasts } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { $userSettings } from '@/core/user-settings'
import { $kvBasicPopup } from './dialogs/basic-popup'

/** Says why there is nothing to do here, and leads back. */
export async function tellAndLeave(screen: Screen, msg: string, leave = () => screens.back()) {
  if (!screen.inFront) return
  await $kvBasicPopup.show({ msg })
  if (screen.inFront) await leave()
}

/** There is nothing to do here, which is no failure. It is said where the associate lands: a tip goes with its screen. */
export async function leaveEmpty(message: TextKey, leave: () => unknown = () => screens.back()) {
  await leave()
  await nextTick()
  $kvToastr.info(text(message), 3000)
}

/** For a failure that is to be read before the associate goes on. */
export const inPopup =
  (...keys: TextKey[]) =>
  async (failure: unknown) => {
    if (!wasCancelled(failure)) await $kvBasicPopup.show({ msg: keys.map((key) => text(key)).join('') })
  }

/** An instruction for a screen, once a run. It waits for the next visit while the associate reads how their work ended. */
export function tellOnce(setting: string, instruction: string, duration: number) {
  const tellsOfWork = toasts.some(({ kind, isFading }) => ['success', 'warning'].includes(kind) && !isFading)
  if (tellsOfWork || $userSettings.get(setting)) return
  $kvToastr.remove()
  $kvToastr.info(instruction, duration)
  $userSettings.set(setting, true)
}
