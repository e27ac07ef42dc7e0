import { changesInDoubt } from '@/back-end/changes-in-doubt'
import { ItemLookupServices } from '@/back-end/operations/item-details'
import { user } from '@/core/user'

/**
 * The orders that associates place by hand, in eaches. An item has only one such order, and a new one replaces it.
 * Sending an order twice therefore does no harm. A quantity of zero cancels the order.
 */
export const manualOrders = changesInDoubt({
  name: 'manualOrders',
  async now({ about }) {
    const asked = { user: user.getUser(), itemNbr: String(about) }
    const status = await ItemLookupServices.CheckManualOrderableStatus(asked)
    return Number(status.pendingOrderDetails?.requestedOrderQty ?? 0)
  },
})
