import { shallowReactive } from 'vue'
import { wasCancelled } from '@/back-end/service-error'
import { beforeAnotherTry } from '@/core/requests-under-way'
import { screens } from '@/core/screens/screens'
import { unlogged } from '@/kit/ask-back-end'
import type { DownstockSection, ShelfSpot } from '../../services/adapters/downstock-adapter.service'
import { DownstockServices } from '../../services/downstock.service'

/** The picture of a section. While it is loading, both fields are undefined. */
export interface Picture {
  source?: string
  /** Why there is no picture. */
  message?: string
}

interface Wanted extends Pick<DownstockSection, 'zone' | 'aisle'> {
  /** 0 for the shelf, 1 for its topstock. */
  imageTypeCode: 0 | 1
  /** The place that the picture must show. */
  spot: ShelfSpot
  session: string
  whenNone: string
}

export function loadPicture({ whenNone, spot: { section, timestamp }, ...wanted }: Wanted): Picture {
  const picture = shallowReactive<Picture>({})
  find({ ...wanted, section, timestamp }).then(
    (source) => Object.assign(picture, source ? { source } : { message: whenNone }),
    () => (picture.message = 'ERROR LOADING IMAGE'),
  )
  return picture
}

type Place = Omit<Wanted, 'spot' | 'whenNone'> & Pick<ShelfSpot, 'section' | 'timestamp'>

/**
 * The picture loads in the background. If the associate cancels waiting for another request, this one is cancelled
 * too, so it is sent again.
 */
async function find(place: Place): Promise<string | undefined> {
  const isLeft = screens.whetherLeft()
  try {
    return await findNewest(place)
  } catch (failure) {
    if (wasCancelled(failure)) await beforeAnotherTry()
    if (!wasCancelled(failure) || isLeft()) throw failure
    return find(place)
  }
}

/** If the store's server has no picture that is new enough, the one from the shelf scan is used. */
async function findNewest({ session, timestamp, ...place }: Place) {
  try {
    return await unlogged(DownstockServices.GetSectionImage, { ...place, timestamp })
  } catch (failure) {
    if (wasCancelled(failure)) throw failure
    return unlogged(DownstockServices.GetSectionImageFailover, { ...place, session })
  }
}
