import { appCache } from '@/core/app-cache'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'

/** What a scan of a UPC adds to a count. UPCs are whole numbers without their check digit. */
interface ItemData {
  /** The item's own UPC, under which its whole chain is counted. */
  upc: number
  /** How many eaches one scan counts. */
  casePackMulti: number
}

const ITEM_DATA = 'invAuditItemData'

/** Remembers every UPC that the audit has looked up, so that its next scan counts at once. */
export const $itemDataCache = {
  addItemData: (upc: number, data: ItemData) => void known().set(upc, data),

  getItemData: (upc: number): ItemData | undefined => known().get(upc),

  /** Forgets the item that a UPC leads to, with its whole chain; every item when no UPC is given. */
  removeItemData(upc?: number) {
    if (!upc) return appCache().remove(ITEM_DATA)
    const item = known().get(upc)?.upc
    known().forEach((data, key, all) => data.upc === item && all.delete(key))
  },
}

/** What a screen has looked up is forgotten with it. A look at cross-references does not end it. */
export const forgetItemsOnceLeft = (screen: Screen) =>
  screen.onLeft(() => {
    if (screens.front?.state !== 'items-in-xref') $itemDataCache.removeItemData()
  })

/** Kept with what else is remembered of a store. */
function known(): Map<number, ItemData> {
  const kept = appCache().get<Map<number, ItemData>>(ITEM_DATA)
  if (!kept) appCache().add(ITEM_DATA, new Map())
  return kept ?? known()
}
