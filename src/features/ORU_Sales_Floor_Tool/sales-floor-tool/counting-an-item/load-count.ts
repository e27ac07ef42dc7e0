import { ref, watch } from 'vue'
import type { ProductOffering } from '@/back-end/adapters/product-offering'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { appScope } from '@/core/app-scope'
import type { ShownQuantity } from '@/core/formats/quantity'
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { isStillTrue } from '@/kit/still-true'
import { annualInventory } from '@/shared/annual-inventory'
import { findPlaces } from '@/shared/items/item-location-card/find-places'
import { markEndOfSale } from '../item-on-screen/item-lookup'
import { newCount, type Count } from './count'
import { takeNews } from './count-news'
import { isTouched } from './count-rules'

export type CountScreen = Screen<'edit-inventory' | 'edit-inventory-tallis-and-intl'>

export interface Loading {
  /** With which quantity the sales floor begins. Otherwise it is the one that waits for a manager. */
  startsWith?: (count: Count) => ShownQuantity
}

/**
 * The item that a screen counts. Every item begins a new record, so that nothing that was counted,
 * and no answer that comes late, can reach the next one.
 */
export function useCount(screen: CountScreen, { startsWith }: Loading) {
  const count = ref<Count>()
  /** By which the item in hand was found. The screen's address keeps it, too. */
  let code: string | number = parseInt(screen.params.upc ?? '') || (screen.params.upc ?? '')

  // Whatever was entered since stands for the scan, too.
  watch(
    () => count.value?.salesFloorQty,
    (entered) => {
      if (count.value) count.value.isHeadedAnew = false
      if (entered !== undefined) count.value!.isScanned = false
    },
    { flush: 'sync' },
  )

  const item = useAnswer(screen, {
    ask: getOffering,
    whenAnswered: take,
    whyFailed: 'errItemDetails',
  })
  let search = Promise.resolve()

  function load() {
    count.value = undefined
    void item.ask(code)
  }

  function take(offering: ProductOffering) {
    markEndOfSale(offering, 'Counts')
    count.value = newCount(offering, screen.params.isScanned === 'true', startsWith)
    // A scan counts once, however often the screen comes back.
    screens.setParam('isScanned', undefined)
    locate()
  }

  /** Asks where the item stands, and which of its bins are still to be capped. */
  function locate() {
    search = findLocations(count.value!)
  }

  /** Waits until that is known. False: the associate has just waited in vain. */
  async function located(): Promise<boolean> {
    const { locations, hasLocationsFailed } = count.value!
    if (locations || hasLocationsFailed) return true
    // What was entered is handed in next, in the name of whoever did that.
    await $oruLoading.during(search, { isChange: true })
    return !count.value!.hasLocationsFailed
  }

  /** Reads again what this count would replace. False: the associate has to decide anew. */
  async function isUpToDate(): Promise<boolean> {
    const counted = count.value!
    const { backroom } = counted.onHand
    const isSame = await isStillTrue({
      shown: [],
      read: async () => takeNews(counted, newCount(await getOffering(code), false, startsWith)),
      whenNew: (news) => news.join('\n'),
      whenFailed: 'errUpdates',
    })
    // What the quantity counts depends on the bins.
    if (counted.onHand.backroom !== backroom) locate()
    return isSame
  }

  return {
    count,
    item,
    load,
    locate,
    located,
    isUpToDate,
    code: () => code,
    /** Takes up an item that was scanned on this screen, if it is known already. */
    goOnWith(scanned: string, offering?: ProductOffering) {
      code = scanned
      screens.setParam('upc', scanned)
      screens.setParam('isScanned', 'true')
      if (offering) take(offering)
      else load()
    },
  }
}

export const getOffering = (upc: string | number) =>
  logged('Counts', ItemLookupServicesPublic.GetProductOffering, { upc })

async function findLocations(count: Count) {
  const hadBins = hasBins(count)
  const { salesFloorQty } = count
  const isEntered = () => (hadBins === undefined ? count.salesFloorQty !== salesFloorQty : isTouched(count))
  Object.assign(count, { locations: undefined, hasLocationsFailed: false })
  try {
    const isStoreInAnnualInventory = isPrecountOpen()
    count.locations = await findPlaces('Counts', { upc: count.info.upc, isStoreInAnnualInventory })
    if (isEntered() && hasBins(count) !== hadBins) count.isHeadedAnew = true
  } catch {
    count.hasLocationsFailed = true
    // Only the next try tells what it counts.
    if (isEntered()) count.isHeadedAnew = true
  }
}

const hasBins = ({ locations }: Count) => locations && locations.backroom.length > 0

const isPrecountOpen = () =>
  appScope.isKorvoOrTallis === 'Korvo' && !!annualInventory()?.isAnnualInventoryPrecountEnabled
