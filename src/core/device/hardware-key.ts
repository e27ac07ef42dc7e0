import { broadcast } from '../events'
import { isHalyard, triggerHalyard } from './host-container'

let isSuspended = false

/** The hardware keys of the device, as the host container reports them. The app reacts to "back" only. */
export const hardwareKey = {
  /** Whether a layer takes the keys instead of the screen. `overlays/layers.ts` replaces this function. */
  isTaken: () => false,

  keyPressed(key: string) {
    const isModal = isSuspended || hardwareKey.isTaken()
    broadcast(`${key}KeyPressed${isModal ? 'Modal' : ''}` as 'backKeyPressed' | 'backKeyPressedModal')
  },

  /** Keeps the keys from the screen until `resume` is called or a layer closes. Layers do this by themselves. */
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
