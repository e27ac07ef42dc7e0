/*
 * Settles whether a local item exists by looking up its UPC. A reply means yes and a 404 means no.
 * Other failures prove neither, so they are passed on.
 */
import { changesInDoubt } from '@/back-end/changes-in-doubt'
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { failedWith } from '@/back-end/service-error'
import { user } from '@/core/user'

/** The requests to create a local item, by UPC. */
export const createdItems = changesInDoubt({
  name: 'createdItems',
  async now({ about: upc }) {
    try {
      await PickingServicesPublic.GetOruItemInfoForUPC({ user: user.getUser(), upc })
      return true
    } catch (failure) {
      if (failedWith(failure, 404)) return false
      throw failure
    }
  },
})
