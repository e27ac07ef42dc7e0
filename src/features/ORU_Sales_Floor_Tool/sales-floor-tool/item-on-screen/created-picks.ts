import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { user } from '@/core/user'

/** A request to the backroom to pick some units of an item. */
interface CreatedPick extends Change {
  upc: string | number
}

export const createdPicks = changesInDoubt<CreatedPick>({
  name: 'createdPicks',
  now: ({ upc }) => pendingPicks(upc),
})

/** How many units of an item the backroom still has to pick. */
export async function pendingPicks(upc: string | number) {
  const { GetProductOffering } = ItemLookupServicesPublic
  const { indicators } = await GetProductOffering({ user: user.getUser(), upc, forApp: true })
  return indicators.pendingPickQty
}
