import { wasCancelled } from '@/back-end/service-error'
import { $audio } from '@/core/device/audio'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'

/**
 * Refuses a scan with a sound and a short message. `scanned` is appended to texts that end with the scanned value.
 */
export function refuse(key: TextKey, scanned = '', duration = 3000): undefined {
  $audio.error()
  $kvToastr.error(text(key) + scanned, duration)
}

/** Shows an error that the associate must confirm before they can go on. */
export function refuseInPopup(key: TextKey) {
  $audio.error()
  return $kvBasicPopup.show({ msg: text(key) })
}

/** Returns a handler for data without which a screen is useless: it shows an error, then leaves the screen. */
export const leaveWithout =
  (screen: Screen, key: TextKey, leave: () => Promise<unknown> = () => screens.back()) =>
  async (failure?: unknown) => {
    if (!wasCancelled(failure)) await refuseInPopup(key)
    if (screen.inFront) void leave()
  }
