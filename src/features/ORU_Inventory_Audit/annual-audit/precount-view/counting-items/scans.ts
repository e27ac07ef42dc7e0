import { computed, reactive, shallowReactive } from 'vue'
import { wasCancelled } from '@/back-end/service-error'
import type { Screen } from '@/core/screens/screen'
import { asScanned, upcOf } from '@/shared/items/typed-number'
import { $invAuditScanItem } from '../../../common/inventory-audit-scan-item.service'
import { $invAuditUtil } from '../../../common/inventory-audit-util.service'
import { $itemDataCache } from '../../../common/item-data-cache.service'
import { refuse } from '../../../common/refuse'
import { newRow, type ItemRows } from '../../widgets/inv-audit-list/item-row'

/** Adds every scan to the count exactly once, even if the item is still being looked up. */
export function useScans(screen: Screen, rows: ItemRows, isRecount: boolean) {
  /** The UPCs that are being looked up, each with its number of scans. */
  const waiting = shallowReactive(new Map<number, number>())
  const underWay = new Set<number>()
  /**
   * The UPCs that the lookup didn't find, each with its number of scans. The associate may still find the item at the
   * head office, and then these scans count.
   */
  const unknown = new Map<number, number>()
  const typed = new Set<number>()

  function scan(scanned = '', isTyped = false) {
    const upc = upcOf(scanned)
    if (!upc) return refuse('errInvalidNumberScanned2', '', 5000)
    // A typed barcode includes its check digit, which can make it look like a shelf label.
    const withoutCheckDigit = isTyped && asScanned(scanned)
    if ($invAuditUtil.isShelfLabel(upc) && !withoutCheckDigit) return refuse('errScannedShelfLabel', '', 5000)
    unknown.delete(upc)
    const known = $itemDataCache.getItemData(upc)
    const row = rows.find(known?.upc ?? upc, upc)
    if (row && known) return rows.add(row, known.casePackMulti)
    if (isRecount && !row) {
      if (withoutCheckDigit && $itemDataCache.getItemData(withoutCheckDigit))
        return scan(String(withoutCheckDigit))
      // Only a lookup tells which item a weighed package or a typed item number belongs to.
      if (known || !(isTyped || hasPrice(upc))) return refuseInRecount()
    }
    if (isTyped) typed.add(upc)
    wait(upc, 1)
  }

  function wait(upc: number, scans: number) {
    waiting.set(upc, (waiting.get(upc) ?? 0) + scans)
    void lookUp(upc)
  }

  async function lookUp(upc: number) {
    if (underWay.has(upc)) return
    underWay.add(upc)
    try {
      const options = { hasToShowNof: !isRecount, isAutoAdded: 'N', isTyped: typed.has(upc) } as const
      const [item] = await $invAuditScanItem.getItemInfo([upc], options)
      const scans = waiting.get(upc)!
      waiting.delete(upc)
      if (!item) unknown.set(upc, scans)
      else if (!item.casePackMulti) refuse('errUnableToFindItemDataForUpc', `: ${upc}`, 5000)
      else {
        const row = rows.find(item.upc, upc) ?? rows.find(upc) ?? (isRecount ? undefined : newRow(item))
        if (row) rows.add(row, scans * item.casePackMulti)
        else refuseInRecount()
      }
    } catch (failure) {
      if (!wasCancelled(failure)) throw failure
      // The associate cancelled another request, or left the screen for a while. The scans still count, so the lookup
      // runs again.
      if (screen.inFront) setTimeout(lookUpWaiting)
    } finally {
      underWay.delete(upc)
    }
  }

  const lookUpWaiting = () => waiting.forEach((_, upc) => void lookUp(upc))
  screen.onEntered(lookUpWaiting)

  screen.on('scanned', (scanned) => scan(scanned))
  screen.on('rerunSearch', (found) => {
    const upc = Number(found)
    if (!screen.inFront || !upc) return
    wait(upc, unknown.get(upc) ?? 1)
    unknown.delete(upc)
  })

  return reactive({ waiting: computed(() => [...waiting]), type: (number: string) => scan(number, true) })
}

const refuseInRecount = () => refuse('scanNewItemInRecountTxt', '', 5000)

/** Whether this is the barcode of a weighed package. It begins with 2 and ends in the price. */
const hasPrice = (upc: number) => /^2\d{10,11}$/.test(String(upc))
