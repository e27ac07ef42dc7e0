import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { LoggingServices } from '@/back-end/operations/logging'
import { wasCancelled } from '@/back-end/service-error'
import { broadcast } from '@/core/events'
import { text } from '@/core/text'
import type { UserDetails } from '@/core/user'
import { $kvModal } from '@/kit/dialogs/modal'
import { fiveAtOnce } from './five-at-once'

interface Related {
  itemNbr: string
  user: UserDetails
  failures: number
}

/** What fails is sent again, behind the others. It does no harm where it had come about. */
const MOST_FAILURES = 3

let underWay = 0
const missing: string[] = []

/** Goes on whatever screen comes, and whoever signs in meanwhile. */
const queue = fiveAtOnce<Related>(async (item) => {
  try {
    await put(item)
  } catch (failure) {
    if (wasCancelled(failure)) throw failure
    if (++item.failures < MOST_FAILURES) return void queue.add([item])
    missing.push(item.itemNbr)
  }
  if (!--underWay && missing.length) tellMissing()
})

async function put({ itemNbr, user }: Related) {
  const session = LoggingServices.StartSession()
  const serviceName = 'ItemLookupServicesPublic.AddItemToFeature'
  LoggingServices.LogEvent({ appSection: 'Features', itemNbr: Number(itemNbr), serviceName }, session)
  await session.callService(ItemLookupServicesPublic.AddItemToFeature, { itemNbr, user })
  broadcast('itemFeatureChanged', true, itemNbr)
}

/** Tells the books of the associate's store which items are on feature now. */
export function putOnFeature(items: readonly (string | number)[], user: UserDetails) {
  underWay += items.length
  queue.add(items.map((itemNbr) => ({ itemNbr: String(itemNbr), user, failures: 0 })))
}

/** The associate may have gone on to any screen. */
const tellMissing = () =>
  $kvModal.start({
    title: text('errText'),
    content: text('notPutOnFeature', { '^^^': missing.splice(0).join(', ') }),
  })
