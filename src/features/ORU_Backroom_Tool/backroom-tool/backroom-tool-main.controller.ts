/*
 * Runs the count of one bin, from the first scan until the count is recorded or given up. A scan
 * is taken only while the audit is open. It then goes to the counted items, which call back here
 * so that a supplier label can be printed or a pick offered. The picks and the audit both work
 * through `list`, which reads the counted items live, so a dropped or recounted item changes what
 * they see. Finishing and leaving early both lay the bin down, so that it is no longer in hand.
 */
import { computed, reactive } from 'vue'
import { BinningServicesPublic } from '@/back-end/operations/binning'
import { appScope } from '@/core/app-scope'
import { $audio } from '@/core/device/audio'
import { quantityOf } from '@/core/formats/quantity'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo, logged, unlogged } from '@/kit/ask-back-end'
import { notSaved } from '@/kit/changes'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import { askToDump, useBinAudit } from '@/shared/bins/bin-audit'
import { binInHand, layDown, takeInHand } from '@/shared/bins/bin-selection'
import { showBinMenu, typeUpc } from '@/shared/bins/bin-work'
import { settleList, type BinItemList } from '@/shared/bins/binned'
import { hasRefusedQuantity } from '@/shared/items/refused-quantity'
import { BackroomToolServices } from '../services/backroomTool.service'
import { usePrecounts } from './capping-a-bin/annual-precounts'
import { cappingActions } from './capping-a-bin/capping-actions'
import { asTold, showQuantity, type CountedItem } from './capping-a-bin/counted-item'
import { useCountedItems } from './capping-a-bin/counted-items'
import { usePicks } from './capping-a-bin/pick-items'
import { printSupplierLabel } from './capping-a-bin/supplier-label'
import { SECTION } from './capping-a-bin/usage'

/** Caps a bin: the associate counts its content, and the store's records take over the count. */
export function BackroomToolMainController(screen: Screen<'backroomToolMain'>) {
  const { sensitivityLevel, backState, binName, view } = screen.params
  const sgln = (screen.params.sgln ?? '').trim()
  const inHand = binName ? { bin: binName, sgln } : binInHand()
  // The order of the spread matters: the blank name is replaced by that of the bin in hand, and
  // the `sgln` this screen was opened with wins over the one in hand.
  const bin = reactive({ bin: '', ...inHand, sgln })
  // Decides whether a scanned item may prompt a pick. It is separate from `leadsToPicks`, which
  // only decides whether the way to the picks screen is offered.
  const asksForPicks = !view && backState !== 'edit-inventory'
  /** Screens that open this one only for a count pass `view` or a sensitivity level of 0. */
  const leadsToPicks = !view && sensitivityLevel !== '0'

  // Built before `items` because `usePicks` needs it, and `items` in turn needs `picks.isAsking`.
  // Its methods therefore reach `items` only when called, and calling one before `items` exists
  // would throw.
  const list: BinItemList<CountedItem> = {
    bin,
    isCount: true,
    entries: () => items.itemList,
    countOf: (counted) => asTold(counted, counted.item.displayQuantity),
    // What is left replaces the shown quantity. With 5 counted and 2 left, the item stays and
    // shows 2; with 0 left it is dropped from the count.
    recount(counted, left) {
      showQuantity(counted, left)
      if (left <= 0) items.drop(counted)
    },
    async readHeld(counted) {
      const { upc } = counted.item
      const asked = { sgln, upc, currentQty: list.countOf(counted), scannedInd: false, sensitivityLevel: 0 }
      return quantityOf(
        (await unlogged(BackroomToolServices.GetOruItemInfoCheckBinPick, asked)).currentBinQty,
      )
    },
    movedTo: new Set(),
  }
  const picks = usePicks(screen, bin, list)
  const items = useCountedItems({ bin, sensitivityLevel, isAsking: picks.isAsking, whenFound })
  const precounts = usePrecounts(screen, bin)
  const audit = useBinAudit(screen, { appSection: SECTION, list, whyHeld: inProgress, precounts })

  screen.header(() => ({
    title: inMarket(items.hasStarted ? 'capText' : 'capPicksText'),
    actions: [
      { label: text('searchText'), icon: 'search', onTap: showSearch },
      { label: text('moreText'), icon: 'more', onTap: () => showBinMenu(bin) },
    ],
  }))

  screen.onEntered(() => {
    // Another bin has been taken in hand since, so the associate goes back one more screen.
    if (inHand?.sgln !== sgln) return void screens.back()
    // This comes before the check for an open audit, so the number of picks is refreshed even if
    // no new count begins.
    if (screens.justLeft?.state === 'backroom-tool-picks') void refreshNumPicks()
    if (audit.isOpen) return
    items.startOver()
    void audit.begin()
  })

  async function refreshNumPicks() {
    const { binBarcode } = bin
    const wanted = binBarcode ? { binBarcode } : { sgln }
    const found = await answerTo(logged(SECTION, BinningServicesPublic.GetBinList, wanted), 'errGetNumPicks')
    // A missing answer, an empty list and a value that isn't a number all become 0, and then the
    // picks are not offered.
    bin.nbrOfPicks = Number(found?.[0]?.nbrOfPicks) || 0
  }

  screen.on('scanned', runSearch)
  screen.on('rerunSearch', (upc) => screen.inFront && runSearch(upc))

  function runSearch(upc = '') {
    if (audit.isOpen) void items.runSearch(upc)
    else $audio.error()
  }

  async function showSearch() {
    const upc = await typeUpc()
    if (upc) runSearch(upc)
    else $kvToastr.error(text('errScanEnterUPC'), 3000)
  }

  // True comes back at once when there is nothing to ask: picks are not asked for here, the item
  // is a supplier's (it gets a label instead), it has no pickable quantity, or another screen is
  // in front. Otherwise the outcome of the pick decides.
  async function whenFound(counted: CountedItem): Promise<boolean> {
    if (!asksForPicks) return true
    const isSuppliers = counted.applicationName === 'SUPPLIER'
    if (isSuppliers) printSupplierLabel(screen, counted)
    if (isSuppliers || !counted.pickableQty || !screen.inFront) return true
    $audio.notify()
    return picks.pick(counted, 'System')
  }

  screen.on('itemMovedSuccess', ({ movedItem }) => {
    $kvToastr.success(text('moveItemSuccess'), 3000)
    items.drop(movedItem)
  })

  // Each check can stop the hand-in, and recording comes last. Unfinished lookups must complete
  // before the quantities are tested, so a late item can't slip past. An item counted as 0 stops
  // it with a message, but a bin without items passes that test and needs the associate's consent
  // to dump it.
  async function finalizeAudit() {
    if (await hasRefusedQuantity(items.itemList)) return
    if (items.isBusy && !(await $oruLoading.during(items.areComplete(), { isChange: true }))) return
    if (items.itemList.some((one) => list.countOf(one) <= 0))
      return $kvToastr.error(text('errQuantityInvalid'), 5000)
    // `settleList` may have removed items that turned out to lie in another bin.
    if (!(await settleList(list)) || (!items.itemList.length && !(await askToDump()))) return
    // If the associate has moved to another screen during the recording, neither the bin in hand
    // nor the screen is touched.
    if (!(await audit.record()) || !screen.inFront) return
    layDown()
    void screens.back()
  }

  screen.unfinished({
    isThere: () => audit.isHeld(),
    async ask() {
      const question = notSaved('scanNoSave', audit.inDoubt()) + text('bkrmToolCancelChanges')
      // With nothing counted or being looked up, the associate leaves without a question.
      // Otherwise it takes both a yes and a cancelled audit; if either is lacking, the screen
      // stays and the bin remains in hand.
      const isAsked = items.hasStarted || items.isBusy
      if (isAsked && !((await askYesOrNo(text('cancel'), question)) && (await audit.cancel()))) return false
      layDown()
      return true
    },
    undo: audit.letGo,
  })

  return {
    bin,
    audit,
    items,
    instruction: inMarket('beginScanToCapText'),
    offersPicks: computed(() => leadsToPicks && !!bin.nbrOfPicks),
    /** Ends the count before the picks open. It begins again when the associate comes back. */
    navToPicks() {
      void $oruLoading.quietly(audit.letGo())
      // The bin in hand may have been cleared while the associate was on another screen.
      takeInHand(bin)
      void $stateLoader.go('backroom-tool-picks', { sgln })
    },
    actions: (counted: CountedItem) => cappingActions(counted, { list, items, picks }),
    finalizeAudit,
  }
}

type MarketText = 'capText' | 'capPicksText' | 'beginScanToCapText'
/**
 * Outside the home market the key gets a suffix, so `capText` becomes `capTextIntl`. A key added
 * to `MarketText` therefore needs a text under both names.
 */
const inMarket = (key: MarketText) => text(appScope.international ? `${key}Intl` : key)

/** The last word of the error description is the id of the user who is counting the bin. */
const inProgress = (description: string) =>
  `${text('errAuditInProgress')} ${description.trim().split(/\s+/).pop()}`
