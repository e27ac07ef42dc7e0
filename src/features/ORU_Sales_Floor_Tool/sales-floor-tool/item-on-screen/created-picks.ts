import { changesInDoubt, type Change } from '@/back-end/changes-in-doubt'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { user } from '@/core/user'

/** Some of an item that the backroom is asked for. */
interface CreatedPick extends Change {
  upc: string | number
}

export const createdPicks = changesInDoubt<CreatedPick>({
  name: 'createdPicks',
  now: ({ upc }) => pendingPicks(upc),
})

/** How many of an item the backroom is to pick in all. */
export async function pendingPicks(upc: string | number) {
  const { GetProductOffering } = ItemLookupServicesPublic
  const { indicators } = await GetProductOffering({ user: user.getUser(), upc, forApp: true })
  return indicators.pendingPickQty
}
