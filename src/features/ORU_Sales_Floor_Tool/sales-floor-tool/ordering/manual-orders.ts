import { changesInDoubt } from '@/back-end/changes-in-doubt'
import { ItemLookupServices } from '@/back-end/operations/item-details'
import { user } from '@/core/user'

/**
 * What associates order by hand, in eaches. An item has one such order: the next one takes its place, so nothing is
 * ordered twice, and none takes it back.
 */
export const manualOrders = changesInDoubt({
  name: 'manualOrders',
  async now({ about }) {
    const asked = { user: user.getUser(), itemNbr: String(about) }
    const status = await ItemLookupServices.CheckManualOrderableStatus(asked)
    return Number(status.pendingOrderDetails?.requestedOrderQty ?? 0)
  },
})
