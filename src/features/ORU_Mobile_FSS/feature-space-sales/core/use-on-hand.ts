import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import type { Screen } from '@/core/screens/screen'
import type { AssortmentItem, FeaturePlan } from '../services/feature-plan'
import { asking } from './asking'
import { fiveAtOnce } from './five-at-once'

/** Asks the store for the quantities of a feature's items. They wait while another screen is in front. */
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
    // One answer tells of an item wherever it is listed.
    queue.add([...new Map(items.map((item) => [Number(item.upc), item])).values()])
  }
}
