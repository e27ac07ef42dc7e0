import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { LoggingServices } from '@/back-end/operations/logging'
import { broadcast } from '@/core/events'
import type { UserDetails } from '@/core/user'
import { fiveAtOnce } from './five-at-once'

/** Goes on whatever screen comes, and whoever signs in meanwhile. */
const queue = fiveAtOnce(async (item: { itemNbr: string; user: UserDetails }) => {
  const session = LoggingServices.StartSession()
  const serviceName = 'ItemLookupServicesPublic.AddItemToFeature'
  LoggingServices.LogEvent({ appSection: 'Features', itemNbr: Number(item.itemNbr), serviceName }, session)
  await session.callService(ItemLookupServicesPublic.AddItemToFeature, item)
  broadcast('itemFeatureChanged', true, item.itemNbr)
})

/** Tells the books of the associate's store which items are on feature now. */
export function putOnFeature(items: readonly (string | number)[], user: UserDetails) {
  queue.add(items.map((itemNbr) => ({ itemNbr: String(itemNbr), user })))
}
