import { ref, watch } from 'vue'
import type { ProductOffering } from '@/back-end/adapters/product-offering'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { readAhead } from '@/back-end/read-ahead'
import { appScope, isHomeStore } from '@/core/app-scope'
import { sum, type ShownQuantity } from '@/core/formats/quantity'
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { answerTo, logged, useAnswer } from '@/kit/ask-back-end'
import { tellNotSent } from '@/kit/still-true'
import { arePrecountsKnown } from '@/shared/annual-inventory'
import { findPlaces } from '@/shared/items/item-location-card/find-places'
import { soFar } from '../department-counts/round-so-far'
import { markEndOfSale } from '../item-on-screen/item-lookup'
import { countFirstScan, goOnFrom, inBackroom, isPieceOf, newCount, setProgress, type Count } from './count'
import { takeNews } from './count-news'
import { isOpenedByCounts } from './count-opener'
import { isWantedAllTheSame } from './count-questions'
import { isTouched } from './count-rules'

export type CountScreen = Screen<'edit-inventory' | 'edit-inventory-tallis-and-intl'>

export interface Loading {
  /** The sales-floor quantity to start with. By default, this is the pending one. */
  startsWith?: (count: Count) => ShownQuantity
}

/**
 * The item that a screen counts. Each item gets a new record, so that neither its quantities nor a late reply can end
 * up with the next item.
 */
export function useCount(screen: CountScreen, { startsWith }: Loading) {
  const count = ref<Count>()
  /** The number by which the item was looked up. The screen's address contains it, too. */
  let code: string | number = parseInt(screen.params.upc ?? '') || (screen.params.upc ?? '')

  // An entered quantity includes the scanned unit.
  watch(
    () => count.value?.salesFloorQty,
    (entered) => {
      if (count.value) count.value.isHeadedAnew = false
      if (entered !== undefined) count.value!.isScanned = false
    },
    { flush: 'sync' },
  )

  // Until the scanned unit counts, the associate may go on with other items, or leave this screen, and come back.
  watch(
    [count, () => count.value?.isScanned],
    ([counted]) => {
      if (counted && isOpenedByCounts()) soFar(counted.info.itemNbr).isScanned = counted.isScanned
    },
    { flush: 'sync' },
  )

  // Where the books were wrong about a bin, nothing has come from there to the shelf.
  screen.on('binCorrected', (sgln, upc, by) => {
    const counted = count.value
    const bin = counted?.locations?.backroom.find(({ SGLN }) => SGLN === sgln)
    if (bin?.qty !== undefined && Number(upc) === Number(counted!.info.upc)) bin.qty = sum(bin.qty, by)
  })

  const item = useAnswer(screen, {
    ask: getOffering,
    whenAnswered: take,
    whyFailed: 'errItemDetails',
    holdsScans: false,
  })
  let loading: Promise<unknown> = Promise.resolve()
  let search = Promise.resolve()

  /** The count from before the associate left this screen for another one. */
  let former: Count | undefined

  function load() {
    former = count.value ?? former
    count.value = undefined
    loading = item.ask(code)
  }

  function take(offering: ProductOffering) {
    markEndOfSale(offering, 'Counts')
    const next = newCount(offering, startsWith)
    // The next search compares what the bins held then with what they hold now.
    if (former?.info.itemNbr === next.info.itemNbr) next.locations = former.locations
    former = undefined
    if (isOpenedByCounts()) goOnFrom(soFar(next.info.itemNbr), next)
    if (screen.params.isScanned === 'true' && isPieceOf(next, code)) countFirstScan(next)
    // The scan must count only once, also if this item is loaded again.
    screens.setParam('isScanned', undefined)
    count.value = next
    locate()
  }

  /** Looks up the places of the item, and which of its bins must be capped. */
  function locate() {
    search = findLocations(count.value!)
  }

  /**
   * Does so again because somebody has binned or picked the item, which moves it from or to the sales floor. `former`
   * is what the bins held before.
   */
  function locateAgain(former: number) {
    const counted = count.value!
    search = findLocations(counted).then(() => {
      if (isTouched(counted) && inBackroom(counted) !== former) counted.isHeadedAnew = true
    })
  }

  /** Waits until the places are known. Only stores of the home market need them for a count. */
  async function located() {
    const { locations, hasLocationsFailed } = count.value!
    if (!isHomeStore() || locations || hasLocationsFailed) return
    // The quantity is submitted next, in the name of the associate who entered it.
    await $oruLoading.during(search, { isChange: true, holdsScans: false })
  }

  /** Reads again what this count would replace. */
  const readAgain = () => readAhead(getOffering(code))

  /**
   * Resolves to false if what this count would replace has changed, and the associate must decide again. If they have
   * scanned the next item, that was read already, and they decide at once.
   */
  async function isUpToDate(now?: Promise<ProductOffering>): Promise<boolean> {
    const counted = count.value!
    const { backroom } = counted.onHand
    const held = inBackroom(counted)
    const offering = await answerTo(now ?? readAgain(), 'errUpdates', { isChange: true, holdsScans: false })
    if (!offering) {
      // The next item can only take this one's place after another try.
      if (now) setProgress(counted, 'open')
      return false
    }
    const news = takeNews(counted, newCount(offering, startsWith))
    // The bins decide which places the quantity covers.
    if (counted.onHand.backroom !== backroom) locateAgain(held)
    if (!news.length) return true
    if (now) return (await isWantedAllTheSame(counted, news)) && isUpToDate(readAgain())
    void tellNotSent(news.join('\n'))
    return false
  }

  return {
    count,
    item,
    load,
    /** Settles when the item has been looked up, or the lookup has failed. */
    loaded: () => loading,
    locate,
    located,
    readAgain,
    isUpToDate,
    code: () => code,
    /** Switches to an item that was scanned on this screen. With an `offering`, no lookup is needed. */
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
  const held = inBackroom(count)
  const isChanged = () =>
    hadBins === undefined ? count.salesFloorQty !== count.scannedQty : isTouched(count)
  Object.assign(count, { locations: undefined, hasLocationsFailed: false })
  try {
    const isStoreInAnnualInventory = isPrecountOpen()
    count.locations = await findPlaces('Counts', { upc: count.info.upc, isStoreInAnnualInventory })
    // What has left the bins may be on the shelf now, and not in the quantity.
    const isPicked = hadBins && inBackroom(count) < held
    if (isPicked || (isChanged() && hasBins(count) !== hadBins)) count.isHeadedAnew = true
  } catch {
    count.hasLocationsFailed = true
    // Only the next attempt will tell which places the quantity covers.
    if (isChanged()) count.isHeadedAnew = true
  }
}

const hasBins = ({ locations }: Count) => locations && locations.backroom.length > 0

const isPrecountOpen = () => appScope.isKorvoOrTallis === 'Korvo' && arePrecountsKnown()
