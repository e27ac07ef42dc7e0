import { shallowReactive } from 'vue'
import { wasCancelled } from '@/back-end/service-error'
import { beforeAnotherTry } from '@/core/requests-under-way'
import { screens } from '@/core/screens/screens'
import { unlogged } from '@/kit/ask-back-end'
import type { DownstockSection, ShelfSpot } from '../../services/adapters/downstock-adapter.service'
import { DownstockServices } from '../../services/downstock.service'

/** The picture of a section. While it is on its way there is neither it nor a message. */
export interface Picture {
  source?: string
  /** Why there is none. */
  message?: string
}

interface Wanted extends Pick<DownstockSection, 'zone' | 'aisle'> {
  /** Of the shelf, or of what stands over it. */
  imageTypeCode: 0 | 1
  /** What it is to show. */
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

/** Nobody waits for it, so who gives up waiting for something else still wants it. */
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

/** Where the store's server has no picture that is new enough, the scan's own is kept elsewhere. */
async function findNewest({ session, timestamp, ...place }: Place) {
  try {
    return await unlogged(DownstockServices.GetSectionImage, { ...place, timestamp })
  } catch (failure) {
    if (wasCancelled(failure)) throw failure
    return unlogged(DownstockServices.GetSectionImageFailover, { ...place, session })
  }
}
