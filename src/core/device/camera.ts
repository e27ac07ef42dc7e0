import { broadcast } from '../events'
import { isHalyard, triggerHalyard } from './host-container'

/** Pictures that the host container takes. No screen asks for one. */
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
