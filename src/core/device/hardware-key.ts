import { broadcast } from '../events'
import { isHalyard, triggerHalyard } from './host-container'

let isSuspended = false

/** The device's keys, as the host container reports them. The app answers "back" only. */
export const hardwareKey = {
  /** Whether something over the screen takes them. Layers tell. */
  isTaken: () => false,

  keyPressed(key: string) {
    const isModal = isSuspended || hardwareKey.isTaken()
    broadcast(`${key}KeyPressed${isModal ? 'Modal' : ''}` as 'backKeyPressed' | 'backKeyPressedModal')
  },

  /** The screen does not get the keys until `resume`, or until a layer has closed. Layers take them by themselves. */
  suspendForModal() {
    isSuspended = true
  },

  resume() {
    isSuspended = false
  },

  startHandlingHardwareKeys() {
    if (isHalyard()) triggerHalyard('startHandlingHardwareKeys')
  },
}
