import { changesInDoubt, type Change } from '@/back-end/former-doubts'
import { ItemLookupServices } from '@/back-end/operations/item-details'
import { user } from '@/core/user'

interface ManualOrder extends Change {
  /** By which its orders are found. */
  about: string
  /** In eaches. None takes the pending order back. */
  orderQty: number
}

/** What associates order by hand. */
export const manualOrders = changesInDoubt<ManualOrder>({
  name: 'manualOrders',
  async cameAbout({ about: itemNbr, orderQty }) {
    const status = await ItemLookupServices.CheckManualOrderableStatus({ user: user.getUser(), itemNbr })
    return Number(status.pendingOrderDetails?.requestedOrderQty ?? 0) === orderQty
  },
})
