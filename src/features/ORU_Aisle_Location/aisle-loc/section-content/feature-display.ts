import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { broadcast } from '@/core/events'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { seenAt } from '@/kit/changes'
import { outcomeOf } from '../telling'
import type { TypedItem } from './item-changes'

interface FeatureItem extends TypedItem {
  /** Missing if the data of the item failed to load. */
  itemNbr?: string
}

/** Items with these types are on a feature display. */
const isFeature = ({ typeCode }: TypedItem) => ['12', '13'].includes(typeCode)

/** Puts items on feature if their type says so. */
export const putItemsOnFeature = (items: FeatureItem[]) => changeFeature(items, true)

/** Takes removed items off feature, unless another entry of the section keeps them there. */
export const removeItemsFromFeature = (gone: FeatureItem[], left: FeatureItem[]) =>
  changeFeature(
    gone.filter((item) => !left.some((other) => isFeature(other) && isSame(item, other))),
    false,
  )

/** The same item may have several UPCs. */
const isSame = (one: FeatureItem, other: FeatureItem) =>
  one.upc === other.upc || (!!one.itemNbr && one.itemNbr === other.itemNbr)

/** Returns the messages about the items, and whether every change succeeded. */
async function changeFeature(items: FeatureItem[], isOnFeature: boolean) {
  const { AddItemToFeature, RemoveItemFromFeature } = ItemLookupServicesPublic
  const change = isOnFeature ? AddItemToFeature : RemoveItemFromFeature
  const [doneText, failedText] = isOnFeature
    ? [text('itemAddedOnFeature'), text('errorItemNotAddedToFeature')]
    : [text('itemRemovedFromFeature'), text('errorItemNotRemovedFromFeature')]
  const done: string[] = []
  const failed: string[] = []
  const changes = items.filter(isFeature).map(async ({ upc, itemNbr }) => {
    if (!itemNbr) return void failed.push(String(upc))
    const words = seenAt(`${itemNbr} (${text('featureText')})`, `${text('itemText')} ${itemNbr}`)
    const outcome = await outcomeOf(words, () => change({ user: user.getUser(), itemNbr }), '')
    if (outcome.refusal && !outcome.said) return void failed.push(itemNbr)
    if (!outcome.isDone) return outcome
    broadcast('itemFeatureChanged', isOnFeature, itemNbr)
    done.push(itemNbr)
  })
  const others = (await Promise.all(changes)).filter((outcome) => !!outcome)
  return {
    isDone: !failed.length && !others.length,
    told: [
      { said: done.length ? `${doneText}: ${done.join(', ')}` : '' },
      { said: failed.length ? `${failedText}: ${failed.join(', ')}` : '', refusal: failed.length > 0 },
      ...others,
    ],
  }
}
