import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { LoggingServices } from '@/back-end/operations/logging'
import { wasCancelled } from '@/back-end/service-error'
import { appCache } from '@/core/app-cache'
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

/**
 * Marks items as being on feature in the records of the associate's store, and names those for which that failed. Also
 * marks the items that were still waiting when the app ended.
 */
export async function putOnFeature(related: readonly (string | number)[] = []) {
  const associate = user.getUser()
  const waiting = waitingAt(associate)
  const items = waiting.add(related.map(String))
  const ends = items.map(
    (itemNbr) => new Promise<boolean>((end) => queue.add([{ itemNbr, associate, failures: 0, end }])),
  )
  ends.forEach((end, place) => void end.then(() => waiting.remove(items[place]!)))
  const areOnFeature = await untilHandedOver(Promise.all(ends))
  const missing = items.filter((_, place) => !areOnFeature[place])
  if (!missing.length) return
  // A modal shows on any screen, as the associate may have gone on.
  $kvModal.start({
    title: text('errText'),
    content: text('notPutOnFeature', { '^^^': missing.join(', ') }),
  })
}

/** The items in the queue, each with its store. */
const queued = new Set<string>()

/** The items that are not yet on feature. They are kept on the device for each store, even if the app restarts. */
function waitingAt({ country, site }: UserDetails) {
  const key = `itemsForFeature/${country}/${site}`
  const { getStorage, setStorage } = appCache().localStorage()
  const all = () => getStorage<string[]>(key) ?? []
  const keep = (items: readonly string[]) => setStorage(key, JSON.stringify(items))
  const queuedAs = (item: string) => `${key}/${item}`

  return {
    /** Returns all items that still have to join the queue. */
    add(items: readonly string[]): string[] {
      const waiting = [...new Set([...all(), ...items])]
      const joining = waiting.filter((item) => !queued.has(queuedAs(item)))
      for (const item of joining) queued.add(queuedAs(item))
      if (items.length) keep(waiting)
      return joining
    },

    remove(item: string) {
      queued.delete(queuedAs(item))
      keep(all().filter((one) => one !== item))
    },
  }
}
