/*
 * Asks the host container to take a picture, and hands the one that comes back to the app's
 * listeners as "pic".
 */
import { broadcast } from '@/ORU_Mobile/core/events'
import { isHalyard, triggerHalyard } from '@/ORU_Mobile/core/helpers'

/** Pictures that the host container takes. */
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
