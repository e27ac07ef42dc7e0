import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { LoggingServices } from '@/back-end/operations/logging'
import { wasCancelled } from '@/back-end/service-error'
import { broadcast } from '@/core/events'
import { text } from '@/core/text'
import { untilHandedOver, user, type UserDetails } from '@/core/user'
import { $kvModal } from '@/kit/dialogs/modal'
import { fiveAtOnce } from './five-at-once'

interface Related {
  itemNbr: string
  associate: UserDetails
  failures: number
  end: (isOnFeature: boolean) => void
}

/** A failed request is sent again after the others, up to three times in all. Sending it twice does no harm. */
const MOST_FAILURES = 3

/** Runs in the background, even after the associate has left the screen or signed out. */
const queue = fiveAtOnce<Related>(async (item) => {
  try {
    await put(item)
    item.end(true)
  } catch (failure) {
    if (wasCancelled(failure)) throw failure
    if (++item.failures < MOST_FAILURES) queue.add([item])
    else item.end(false)
  }
})

async function put({ itemNbr, associate }: Related) {
  const session = LoggingServices.StartSession()
  const serviceName = 'ItemLookupServicesPublic.AddItemToFeature'
  const told = { appSection: 'Features', itemNbr: Number(itemNbr), serviceName }
  LoggingServices.LogEvent(told, session, associate)
  await session.callService(ItemLookupServicesPublic.AddItemToFeature, { itemNbr, user: associate })
  broadcast('itemFeatureChanged', true, itemNbr)
}

/** Marks items as being on feature in the records of the associate's store, and names those for which that failed. */
export async function putOnFeature(items: readonly (string | number)[]) {
  const associate = user.getUser()
  const ends = items.map(
    (item) =>
      new Promise<boolean>((end) => queue.add([{ itemNbr: String(item), associate, failures: 0, end }])),
  )
  const areOnFeature = await untilHandedOver(Promise.all(ends))
  const missing = items.filter((_, place) => !areOnFeature[place])
  if (!missing.length) return
  // A modal shows on any screen, as the associate may have gone on.
  $kvModal.start({
    title: text('errText'),
    content: text('notPutOnFeature', { '^^^': missing.join(', ') }),
  })
}
