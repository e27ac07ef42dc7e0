import { nextTick } from 'vue'
import { wasCancelled } from '@/back-end/service-error'
import { $kvToastr, toasts } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { $userSettings } from '@/core/user-settings'
import { $kvBasicPopup } from './dialogs/basic-popup'

/** Tells the associate in a popup why there is nothing to do on a screen, and then leaves it. */
export async function tellAndLeave(screen: Screen, msg: string, leave = () => screens.back()) {
  if (!screen.inFront) return
  await $kvBasicPopup.show({ msg })
  if (screen.inFront) await leave()
}

/**
 * Leaves a screen on which there is nothing to do, and then says so in a short message. The message comes last, because
 * a tip closes when its screen is left.
 */
export async function leaveEmpty(message: TextKey, leave: () => unknown = () => screens.back()) {
  await leave()
  await nextTick()
  $kvToastr.info(text(message), 3000)
}

/** Reports a failure in a popup, which the associate has to close before they go on. */
export const inPopup =
  (...keys: TextKey[]) =>
  async (failure: unknown) => {
    if (!wasCancelled(failure)) await $kvBasicPopup.show({ msg: keys.map((key) => text(key)).join('') })
  }

/**
 * Shows the instruction for a screen once, until the app is restarted. If a message about the last change is still
 * visible, the instruction waits for the next visit.
 */
export function tellOnce(setting: string, instruction: string, duration: number) {
  const tellsOfWork = toasts.some(({ kind, isFading }) => ['success', 'warning'].includes(kind) && !isFading)
  if (tellsOfWork || $userSettings.get(setting)) return
  $kvToastr.remove()
  $kvToastr.info(instruction, duration)
  $userSettings.set(setting, true)
}
