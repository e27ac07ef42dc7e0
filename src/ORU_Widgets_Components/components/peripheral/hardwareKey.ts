import { broadcast } from '@/ORU_Mobile/core/events'
import { isHalyard, triggerHalyard } from '@/ORU_Mobile/core/helpers'

/** One switch, not a count. */
let modal = false

/** The device's keys, as the host container reports them. The app answers "back" only. */
export const hardwareKey = {
  keyPressed(key: string) {
    broadcast(`${key}KeyPressed${modal ? 'Modal' : ''}` as 'backKeyPressed' | 'backKeyPressedModal')
  },

  /** From now on whatever lies over the screen answers the keys. */
  suspendForModal() {
    modal = true
  },

  resume() {
    modal = false
  },

  startHandlingHardwareKeys() {
    if (isHalyard()) triggerHalyard('startHandlingHardwareKeys')
  },
}
