import { appCache } from '@/core/app-cache'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'

/** What a scan of a UPC adds to a count. UPCs are whole numbers without their check digit. */
interface ItemData {
  /** The item's own UPC, under which its whole chain is counted. */
  upc: number
  /** The number of eaches that one scan adds. */
  casePackMulti: number
}

const ITEM_DATA = 'invAuditItemData'

/** Caches the UPCs that the audit has looked up, so that their next scan needs no lookup. */
export const $itemDataCache = {
  addItemData: (upc: number, data: ItemData) => void known().set(upc, data),

  getItemData: (upc: number): ItemData | undefined => known().get(upc),

  /** Removes an item with its whole chain, or all items if no UPC is given. */
  removeItemData(upc?: number) {
    if (!upc) return appCache().remove(ITEM_DATA)
    const item = known().get(upc)?.upc
    known().forEach((data, key, all) => data.upc === item && all.delete(key))
  },
}

/** Clears the cache when the associate leaves the screen, unless they only look at cross-references. */
export const forgetItemsOnceLeft = (screen: Screen) =>
  screen.onLeft(() => {
    if (screens.front?.state !== 'items-in-xref') $itemDataCache.removeItemData()
  })

/** The app cache is cleared when another associate or store comes, so this data goes with it. */
function known(): Map<number, ItemData> {
  const kept = appCache().get<Map<number, ItemData>>(ITEM_DATA)
  if (!kept) appCache().add(ITEM_DATA, new Map())
  return kept ?? known()
}
