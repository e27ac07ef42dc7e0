import { changesInDoubt, type Change } from '@/back-end/former-doubts'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { user } from '@/core/user'

/** Some of an item that the backroom is asked for. */
interface CreatedPick extends Change {
  upc: string | number
  /** What was to be picked of it already. Of an assortment nobody knows. */
  pendingBefore?: number
}

export const createdPicks = changesInDoubt<CreatedPick>({
  name: 'createdPicks',
  async cameAbout({ upc, pendingBefore }) {
    if (pendingBefore === undefined) throw new Error('nobody knows what was to be picked before')
    const { GetProductOffering } = ItemLookupServicesPublic
    const { indicators } = await GetProductOffering({ user: user.getUser(), upc, forApp: true })
    return indicators.pendingPickQty > pendingBefore
  },
})
