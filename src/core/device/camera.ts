import { broadcast } from '../events'
import { isHalyard, triggerHalyard } from './host-container'

/** Takes pictures through the host container. No screen uses it. */
export const camera = {
  startPictureCapture() {
    if (isHalyard()) triggerHalyard('startPictureCapture')
    else console.log('not running in halyard;')
  },

  pictureCaptured(image: unknown) {
    console.log('sending image')
    broadcast('pic', image)
  },
}
