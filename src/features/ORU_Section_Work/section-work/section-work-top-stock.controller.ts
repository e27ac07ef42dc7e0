/*
 * Has the back end judge each scanned item of top stock and sorts it by the verdict: onto the
 * cart, taken down, or into the section's list. `scan` asks, and `sort` changes the state that
 * `topStockOf` keeps on the section and shares with the later steps. `finish` goes to the shelf if
 * something is on the cart; otherwise it saves the list and opens the scanning of outs.
 */
import type { OruRuleResult } from '@/back-end/adapters/item-lookup'
import { failedWith } from '@/back-end/service-error'
import { $audio } from '@/core/device/audio'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { $kvModal } from '@/kit/dialogs/modal'
import { judge, keepUnsavedTopStock, replaceTopStock, topStockOf } from './stocking/top-stock'
import { logEvent, reportScan } from './working-a-section/events'
import { keepTopStock, reportOut, reportTopStock } from './working-a-section/section-audit'
import { useSection } from './working-a-section/use-section'
import { leavingBy } from './working-a-section/way-back'

/** Top stock that must be taken down, by the back end's code for the reason. */
const setAside = {
  DELETED: {
    title: 'itemDeleted',
    msg: 'salesFlrToolItemDelet',
    action: 'ITEM_DELETED',
    taskType: 'D',
    holdsScans: true,
  },
  RECALLED: {
    title: 'itemOnRecall',
    msg: 'salesFlrToolItemRecall',
    action: 'ITEM_RECALLED',
    taskType: 'C',
    holdsScans: false,
  },
  'NON-SELLABLE': {
    title: 'itemNonSellable',
    msg: 'salesFlrToolPrdNonSell',
    action: 'ITEM_NON_SELLABLE',
    taskType: 'C',
    holdsScans: false,
  },
} as const

/** The associate scans all top stock. A beep means that the item must be taken down. */
export function SectionWorkTopStockController(screen: Screen<'sectionWorkTopStock'>) {
  const section = useSection(screen)
  const topStock = topStockOf(section)

  screen.header(() => ({ title: text('sectionWork'), back: leavingBy(leave) }))
  screen.on('scanned', (scanned) => void (scanned && scan(scanned)))

  function leave() {
    // `topStockOf` reuses the object it finds on the section, so without this the next visit would
    // go on with the abandoned scans.
    delete section.topStock
    keepTopStock(section.audit!, {})
    void screens.back()
  }

  async function scan(upc: string) {
    logEvent('ITEM', 'SCANNED', { item: { upc } })
    reportScan({ upc, eventId: '1', eventName: 'topStockScan' })
    const asked = judge(upc)
    logEvent('ITEM', 'SYSTEM', { item: { upc } })
    const verdict = await answerTo(asked, (failure) =>
      failedWith(failure, 404) ? 'itemNotFound' : 'errItemLookup',
    )
    // Stands before the check of the verdict, so a lookup that yields none still counts as a scan.
    topStock.wasScanned = true
    if (verdict) sort(upc, verdict)
  }

  function sort(scanned: string, { message, item, itemDescription }: OruRuleResult) {
    if (item) reportTopStock(section)
    const found = { upc: item?.upcNbr, itemNbr: item?.itemNbr }
    // The store lists the item by its own UPC, even if the barcode of its case was scanned.
    const upc = String(item?.upcNbr || scanned)
    // The item may have been listed before it had to be taken down.
    const isOther = (one: string) => Number(one) !== Number(upc)
    // UPCs are compared as numbers, so 0012 and 12 are the same item. Because the old entry goes
    // first, an item scanned twice is listed once.
    topStock.upcs = topStock.upcs.filter(isOther)
    // An item scanned again is no longer settled. If a colleague has taken it off meanwhile,
    // saving adds it again instead of dropping it.
    topStock.settled = topStock.settled.filter(isOther)
    // It was just seen on the top stock, so finishing the shelf must not drop it as stocked.
    topStock.returning.delete(upc)
    if (message === 'PICK' || message === 'SCANNED-OUT') {
      $audio.notify()
      $kvToastr.info(text('putItemOnCart'), 3000)
      topStock.isOnCart = true
      logEvent('TOPSTOCK_PICK', 'SYSTEM', { item: found })
    } else if (message in setAside) {
      const { title, msg, action, taskType, holdsScans } = setAside[message as keyof typeof setAside]
      $audio.error()
      reportOut(section, { ...found, description: itemDescription, taskType })
      // A deleted item keeps the scanner off until the dialog is answered. For the other two
      // reasons the next scan closes it.
      $kvModal.start({
        title: text(title),
        content: text(msg),
        leftBtnText: text('resumeTxt'),
        shouldEnableScanner: !holdsScans,
        scanToClose: !holdsScans,
      })
      logEvent(action, 'SYSTEM', { item: found })
    } else {
      $kvToastr.success(text('itemScanned'), 5000)
      // Only this branch lists the item, so what was picked or set aside isn't saved as top stock.
      topStock.upcs.push(upc)
    }
  }

  async function finish() {
    logEvent('TOPSTOCK_FINALIZED', 'CLICKED')
    if (topStock.isOnCart) {
      // Items from the cart may still come back, so the list is only kept with the audit here. The
      // shelf step saves it to the back end.
      keepUnsavedTopStock(section)
      return $stateLoader.go('sectionWorkStockShelf', { work: section })
    }
    const goesOn = await replaceTopStock(section, 'TOPSTOCK_FINALIZED')
    if (goesOn && screen.inFront) await $stateLoader.go('sectionWorkScanOuts', { work: section })
  }

  return { section, topStock, finish }
}
