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

/** What fails is sent again, behind the others. It does no harm where it had come about. */
const MOST_FAILURES = 3

/** Goes on whatever screen comes, and whoever signs in meanwhile. */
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

/** Puts items on feature in the books of the associate's store, and names those that could not be put there. */
export async function putOnFeature(items: readonly (string | number)[]) {
  const associate = user.getUser()
  const ends = items.map(
    (item) =>
      new Promise<boolean>((end) => queue.add([{ itemNbr: String(item), associate, failures: 0, end }])),
  )
  const areOnFeature = await untilHandedOver(Promise.all(ends))
  const missing = items.filter((_, place) => !areOnFeature[place])
  if (!missing.length) return
  // The associate may have gone on to any screen.
  $kvModal.start({
    title: text('errText'),
    content: text('notPutOnFeature', { '^^^': missing.join(', ') }),
  })
}
