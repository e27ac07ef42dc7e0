import { watch, type Ref } from 'vue'
import type { BackroomLocation, ItemPlaces } from '@/back-end/adapters/product-locations'
import { appScope } from '@/core/app-scope'
import { broadcast } from '@/core/events'
import { sum } from '@/core/formats/quantity'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { useAnswer } from '@/kit/ask-back-end'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { findPlaces } from '@/shared/items/item-location-card/find-places'
import { placeTaps } from '@/shared/items/item-location-card/place-taps'
import { pickFromBin } from '@/shared/picks/pick-from-bin'
import { takeBins, type ItemOnScreen } from './item-on-screen'

/** On these screens, the associate may have given the item another place. */
const changesPlaces = ['aisleLocFlexItem', 'aisleLocSetup']

/** Looks up the places of the item on the screen once its other data is loaded, and handles taps on them. */
export function useItemPlaces(screen: Screen, item: Ref<ItemOnScreen>, isLoaded: Ref<boolean>) {
  const places = useAnswer(screen, {
    ask: (upc: number) => findPlaces('Item Information', { upc }),
    whenAnswered: offer,
    isQuiet: true,
  })
  const shownUpc = () => (isLoaded.value ? item.value.oruItemInfo?.upc : undefined)
  watch(shownUpc, (upc) => upc && void places.ask(upc))
  screen.onEntered(() => {
    if (!places.answer || !shownUpc()) return
    // The associate may have looked at another item in the meantime, whose places replaced these.
    offer(places.answer)
    if (changesPlaces.includes(screens.justLeft?.state ?? '')) places.askAgain()
  })

  function offer(found: ItemPlaces) {
    $printerSetup.offerPlaces(item.value.oruItemInfo?.itemNbr, labelledPlaces(found))
  }

  function pick(bin: BackroomLocation) {
    const shown = item.value
    void pickFromBin({
      upc: shown.oruItemInfo!.upc,
      findItem: async () => shown.oruItemInfo,
      scanToClose: true,
      bin,
      appSection: 'Item Information',
      whenPicked(quantity) {
        if (!quantity) return
        if (shown === item.value && places.answer) places.answer = without(places.answer, bin, quantity)
        // The associate may pick more than the bin was known to hold.
        const known = Math.min(quantity, bin.qty ?? 0)
        takeBins(shown, sum(shown.oruItemInfo!.backRoomQty, -known))
      },
      whenUnanswered: () => broadcast('itemChanged', shown.oruItemInfo!.itemNbr),
      whenNew: () => void (shown === item.value && places.askAgain()),
    })
  }

  return { places, taps: { ...placeTaps(), backroom: pick } }
}

/** Stores print labels for planned places only, clubs for all places. */
const labelledPlaces = ({ aisle, modular }: ItemPlaces) =>
  appScope.isKorvoOrTallis === 'Tallis'
    ? modular
    : aisle.flatMap(({ modulars }) => modulars).filter(({ planId }) => planId)

/**
 * Subtracts a pick from a bin, and removes the bin if it is empty now. The quantity of some bins is unknown, so they
 * stay.
 */
const without = (places: ItemPlaces, bin: BackroomLocation, quantity: number): ItemPlaces => ({
  ...places,
  backroom: places.backroom.flatMap((one) => {
    if (one.SGLN !== bin.SGLN || one.qty === undefined) return [one]
    return one.qty > quantity ? [{ ...one, qty: one.qty - quantity }] : []
  }),
})
