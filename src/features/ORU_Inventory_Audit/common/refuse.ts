import { wasCancelled } from '@/back-end/service-error'
import { $audio } from '@/core/device/audio'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'

/** What a scan cannot do is heard and read. Some texts end with what was scanned. */
export function refuse(key: TextKey, scanned = '', duration = 3000): undefined {
  $audio.error()
  $kvToastr.error(text(key) + scanned, duration)
}

/** The same for what must be read before the associate goes on. */
export function refuseInPopup(key: TextKey) {
  $audio.error()
  return $kvBasicPopup.show({ msg: text(key) })
}

/** What a screen cannot do without: when that cannot be had, the associate hears of it and is led back. */
export const leaveWithout =
  (screen: Screen, key: TextKey, leave: () => Promise<unknown> = () => screens.back()) =>
  async (failure?: unknown) => {
    if (!wasCancelled(failure)) await refuseInPopup(key)
    if (screen.inFront) void leave()
  }
