import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { broadcast } from '@/core/events'
import { text } from '@/core/text'
import { user } from '@/core/user'

interface TypedItem {
  upc: number
  /** Not known while it cannot be had. */
  itemNbr?: string
  typeCode: string
}

/** Items of some types stand on a feature display. */
const isFeature = ({ typeCode }: TypedItem) => ['12', '13'].includes(typeCode)

interface FeatureOutcome {
  isDone: boolean
  said: string[]
}

/** Puts those on their feature whose type says so. */
export const putItemsOnFeature = (items: TypedItem[]) => changeFeature(items, true)

/** Takes those off their feature that are left at the section in no such way. */
export const removeItemsFromFeature = (gone: TypedItem[], left: TypedItem[]) =>
  changeFeature(
    gone.filter((item) => !left.some((other) => isFeature(other) && isSame(item, other))),
    false,
  )

/** An item may have several UPCs. */
const isSame = (one: TypedItem, other: TypedItem) =>
  one.upc === other.upc || (!!one.itemNbr && one.itemNbr === other.itemNbr)

async function changeFeature(items: TypedItem[], isOnFeature: boolean): Promise<FeatureOutcome> {
  const { AddItemToFeature, RemoveItemFromFeature } = ItemLookupServicesPublic
  const change = isOnFeature ? AddItemToFeature : RemoveItemFromFeature
  const done: string[] = []
  const failed: string[] = []
  const changes = items.filter(isFeature).map(async ({ upc, itemNbr }) => {
    if (!itemNbr) return failed.push(String(upc))
    try {
      await change({ user: user.getUser(), itemNbr })
      broadcast('itemFeatureChanged', isOnFeature, itemNbr)
      done.push(itemNbr)
    } catch {
      failed.push(itemNbr)
    }
  })
  await Promise.all(changes)
  const [doneText, failedText] = isOnFeature
    ? [text('itemAddedOnFeature'), text('errorItemNotAddedToFeature')]
    : [text('itemRemovedFromFeature'), text('errorItemNotRemovedFromFeature')]
  return {
    isDone: !failed.length,
    said: [
      ...(done.length ? [`${doneText}: ${done.join(', ')}`] : []),
      ...(failed.length ? [`${failedText}: ${failed.join(', ')}`] : []),
    ],
  }
}
