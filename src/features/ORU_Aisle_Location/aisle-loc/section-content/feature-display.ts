import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { readAhead } from '@/back-end/read-ahead'
import { askedBefore, failedWith, hasStatus } from '@/back-end/service-error'
import { broadcast } from '@/core/events'
import { formatAisleFromObj } from '@/core/formats/helpers'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { giveUp, seenAt } from '@/kit/changes'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
import { outcomeOf } from '../telling'
import type { TypedItem } from './item-changes'

interface FeatureItem extends TypedItem {
  /** Missing if the data of the item failed to load. */
  itemNbr?: string
}

/** Items with these types are on a feature display. */
const isFeature = ({ typeCode }: TypedItem) => ['12', '13'].includes(typeCode)

/** Puts items on feature if their type says so. */
export const putItemsOnFeature = (items: FeatureItem[]) =>
  changeFeature(items, true, ItemLookupServicesPublic.AddItemToFeature)

/**
 * Call this when items are being removed from a section. The returned function takes them off feature after that,
 * unless another entry of the section or a display elsewhere keeps them there. The displays are read meanwhile.
 */
export function leavingFeature(section: SectionInHand, gone: FeatureItem[]) {
  const numbers = gone.flatMap((item) => (isFeature(item) && item.itemNbr) || [])
  const isElsewhere = new Map(numbers.map((nbr) => [nbr, readAhead(hasDisplayElsewhere(section, nbr))]))
  return (left: FeatureItem[]) =>
    changeFeature(
      gone.filter((item) => !left.some((other) => isFeature(other) && isSame(item, other))),
      false,
      async (options) => {
        if (await isElsewhere.get(options.itemNbr)) giveUp()
        return ItemLookupServicesPublic.RemoveItemFromFeature(options)
      },
    )
}

async function hasDisplayElsewhere({ locationName: [zone, aisle, section] }: SectionInHand, itemNbr: string) {
  const here = formatAisleFromObj({ zone, aisle, section })
  const { GetProductLocations } = ItemLookupServicesPublic
  const asked = { user: user.getUser(), itemNbr, isSalesFloor: true, forApp: true } as const
  try {
    const { feature } = await askedBefore(GetProductLocations(asked))
    return feature.some(({ formatted }) => formatted !== here)
  } catch (failure) {
    // The item has no place any more.
    if (failedWith(failure, 400) || hasStatus(failure, 400)) return false
    throw failure
  }
}

/** The same item may have several UPCs. */
const isSame = (one: FeatureItem, other: FeatureItem) =>
  one.upc === other.upc || (!!one.itemNbr && one.itemNbr === other.itemNbr)

/** Returns the messages about the items, and whether every change succeeded. */
async function changeFeature(
  items: FeatureItem[],
  isOnFeature: boolean,
  change: typeof ItemLookupServicesPublic.AddItemToFeature,
) {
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
