/*
 * Runs the item screen around one shared `item` object: a lookup fills it, and the header, the
 * places and the event handlers read or patch it. More than one item screen can be open at once,
 * so handlers for an item number first ask `isOurs` whether the message concerns this screen. A
 * change made to capped bins on another screen waits in `backroomChange` until this screen is
 * entered again. The first lookup starts last, once the handlers are registered.
 */
import { computed, ref } from 'vue'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, textOrWords } from '@/core/text'
import { user } from '@/core/user'
import { $kvContextMenu } from '@/kit/dialogs/show-context-menu'
import { searchItem } from '@/kit/search-bar/search-item'
import { findScannedItem } from './item-on-screen/find-item'
import { followCounts } from './item-on-screen/follow-counts'
import { useItemLookup } from './item-on-screen/item-lookup'
import { itemMenu } from './item-on-screen/item-menu'
import { takeBins } from './item-on-screen/item-on-screen'
import { useItemPlaces } from './item-on-screen/item-places'
import { leftFor } from '@/shared/left-for'
import { backroomChange } from './item-on-screen/backroom-change'

const TOAST_MS = 5000

/** If one of these screens opened the item, the side menu stays available. */
const opensWithMenu = [
  'main-sales-floor-tool',
  'activities',
  'sales-floor-tool.activities-dept-list',
  'managePallet',
  'aisleLocFlexItem',
  'sectionWorkCatg',
  'landingPage',
  'items-in-xref',
  'longTermOutsMain',
  'item-lookup',
]
const binPicks = ['pickingMainKorvo', 'binningMain']

/** The number of steps back, if the screen behind only led here. */
const stepsBack: Record<string, number> = { aisleLocFlexItem: 2, 'fss-feature-details': 3 }

/** Shows what the store knows about one item. A scan shows the next item on the same screen. */
export function ItemInfoController(screen: Screen<'item-lookup'>) {
  const { item, isWaiting, isLoaded, lookupItem, lookUpAgain } = useItemLookup(screen)
  const { places, taps } = useItemPlaces(screen, item, isLoaded)
  const isFromParentApp = ref(false)
  /** An associate who stocks a shelf only needs to know where the item belongs. */
  const isForStocking = ref(false)

  screen.header(() => {
    // With nothing behind, the name falls back to a screen from `opensWithMenu`, so the side menu
    // is available.
    const behind = screens.behind?.state ?? 'landingPage'
    const isUKBinPick = binPicks.includes(behind) && user.getUser().country === 'UK'
    return {
      title: text('itemInfoText'),
      // Screens without an entry in `stepsBack` pass undefined here, so no number of steps is
      // asked for.
      back: () => void screens.back(stepsBack[behind]),
      menu: isFromParentApp.value || isUKBinPick || opensWithMenu.includes(behind),
      actions: isForStocking.value
        ? []
        : [
            {
              label: text('searchText'),
              icon: 'search',
              onTap: () => searchItem((typed) => lookupItem(typed, true)),
            },
            ...(hasMenu.value ? [{ label: text('moreText'), icon: 'more', onTap: showContextMenu }] : []),
          ],
    }
  })

  // The header function above reads this constant, so it can only run after setup has passed this
  // line.
  const hasMenu = computed(() => !!item.value.oruItemInfo && !item.value.itemInfoErr)
  const showContextMenu = () => $kvContextMenu.showContextMenu({ menuOptions: itemMenu(item.value) })

  screen.on('scanned', (scanned) => findScannedItem(scanned, 'Item Information', lookupItem))

  const isOurs = followCounts(screen, item)

  screen.on('statusUpdated', (status, itemNbr) => {
    const { replenishment } = item.value
    if (replenishment && isOurs(itemNbr)) replenishment.replenishmentCarryStatus = status
  })
  screen.on('itemFeatureChanged', (isOnFeature, itemNbr) => {
    const { indicators } = item.value
    // The value is kept as the string 'true' or 'false', hence the conversion.
    if (indicators && isOurs(itemNbr))
      item.value.indicators = { ...indicators, isOnFeature: String(isOnFeature) }
  })
  screen.on('refreshPickData', (quantity, itemNbr) => {
    const { indicators } = item.value
    // The card with the pending picks may not be loaded yet.
    if (indicators && isOurs(itemNbr)) indicators.pendingPickQty = Number(quantity)
  })
  screen.on('itemChanged', (itemNbr) => {
    if (isOurs(itemNbr)) lookUpAgain()
  })
  screen.on('labelPrinted', (itemNbr) => {
    if (itemNbr && isOurs(itemNbr)) $kvToastr.success(text('labelPrintItem') + itemNbr, TOAST_MS)
  })

  // The screen in front looks up whatever barcode arrives. A covered one reacts only if its own
  // address holds exactly that barcode.
  screen.on('rerunSearch', (upc) => {
    if (screen.inFront || String(upc) === screen.params.upc) lookupItem(upc)
  })
  // Without a barcode, the change concerns whichever item is shown. Comparing as numbers ignores
  // leading zeros, so '01234567890' matches 1234567890.
  screen.on('storePriceChangeActivated', (upc) => {
    const shown = String(item.value.oruItemInfo?.upc ?? '')
    if (shown && (!upc || Number(upc) === Number(shown))) lookUpAgain()
  })

  screen.onBeforeEnter(() => {
    isForStocking.value = screens.behind?.state === 'sectionWorkStockShelf'
    isFromParentApp.value = !!leftFor.itemScreen.take()
  })

  screen.onEntered(() => {
    if (screen.params.success) {
      $kvToastr.success(textOrWords(screen.params.success), TOAST_MS)
      // The message is removed from the address once shown, or it would appear again each time the
      // screen is entered.
      screens.setParam('success', undefined)
    }
    takeCappedBins()
  })

  // A change for another item is left in place, so that the item it belongs to can still take it.
  // Once applied it is forgotten, so a later visit does not apply it twice. Places are asked for
  // again only if they had already been answered.
  function takeCappedBins() {
    const change = backroomChange.get()
    if (!item.value.oruItemInfo || !change || !isOurs(change.itemNbr)) return
    takeBins(item.value, change.totalBROHQty)
    if (places.answer) places.askAgain()
    backroomChange.forget()
  }

  // Address parameters are strings, so `isTyped` is compared with 'true'.
  if (screen.params.upc) lookupItem(screen.params.upc, screen.params.isTyped === 'true')

  return { item, isForStocking, isWaiting, isLoaded, places, taps, lookUpAgain }
}
