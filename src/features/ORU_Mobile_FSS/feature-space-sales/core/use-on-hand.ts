import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import type { Screen } from '@/core/screens/screen'
import type { AssortmentItem, FeaturePlan } from '../services/feature-plan'
import { asking } from './asking'
import { fiveAtOnce } from './five-at-once'

/** Loads the on-hand quantities of a feature's items. Loading pauses while another screen is in front. */
export function useOnHand(screen: Screen) {
  let items: AssortmentItem[] = []
  const queue = fiveAtOnce(load, () => screen.inFront)
  screen.onEntered(queue.goOn)

  async function load({ upc }: AssortmentItem) {
    const ask = asking('ItemLookupServicesPublic.GetProductOffering', { upc: Number(upc) })
    const { globalTradeItem, replenishment } = await ask(ItemLookupServicesPublic.GetProductOffering, { upc })
    for (const item of items)
      if (Number(item.upc) === Number(globalTradeItem.gtin)) item.onHand = replenishment.onHandQty
  }

  return (features: readonly FeaturePlan[]) => {
    items = features.flatMap(({ featureItems }) =>
      featureItems.flatMap((item) => [item, ...item.assortmentItems]),
    )
    // An item may be listed several times, but is requested only once.
    queue.add([...new Map(items.map((item) => [Number(item.upc), item])).values()])
  }
}
