import { broadcast } from '@/ORU_Mobile/core/events'
import { text } from '@/ORU_Mobile/core/text'
import { ItemLookupServicesPublic } from '@/ORU_SOAPClient/services/itemLookup.service.public'
import { user } from '@/ORU_Widgets_Components/components/user/user'

interface TypedItem {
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
    gone.filter(({ itemNbr }) => !left.some((item) => item.itemNbr === itemNbr && isFeature(item))),
    false,
  )

async function changeFeature(items: TypedItem[], isOnFeature: boolean): Promise<FeatureOutcome> {
  const { AddItemToFeature, RemoveItemFromFeature } = ItemLookupServicesPublic
  const change = isOnFeature ? AddItemToFeature : RemoveItemFromFeature
  const done: string[] = []
  const failed: string[] = []
  const changes = items.filter(isFeature).map(async ({ itemNbr }) => {
    if (!itemNbr) return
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
