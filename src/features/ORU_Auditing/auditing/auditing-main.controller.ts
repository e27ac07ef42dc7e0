/*
 * Lets an associate count a bin's content by scanning, and sends the count to the back end as an
 * audit. Entering the screen begins the audit; scans add to `itemList` while it is open;
 * finalizing records the list and cancelling gives it up. `list` is the view of the same items
 * that the shared bin functions read and change. Leaving by another way goes through
 * `screen.unfinished`, which ends in the same `record` or `giveUp`.
 */
import type { ItemForBin } from '@/back-end/adapters/item-for-bin'
import { $audio } from '@/core/device/audio'
import { quantityOf } from '@/core/formats/quantity'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { answerTo, loggedTogether } from '@/kit/ask-back-end'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { $kvContextMenu } from '@/kit/dialogs/show-context-menu'
import { askToDump, useBinAudit } from '@/shared/bins/bin-audit'
import { warnOfRest } from '@/shared/bins/bin-content'
import { binInHand } from '@/shared/bins/bin-selection'
import { askAboutItems, printBinLabel, typeUpc } from '@/shared/bins/bin-work'
import { settleList, type BinItemList } from '@/shared/bins/binned'
import { tellItemFailure, useScannedItems } from '@/shared/bins/scanned-items'
import { hasRefusedQuantity } from '@/shared/items/refused-quantity'
import { AuditService } from '../services/audit.service'
import { auditingActions, SECTION } from './working-a-bin/auditing-actions'

/** Counts the content of a bin. The store's records take over the count. */
export function AuditingMainController(screen: Screen<'auditingMain'>) {
  const { bin, sgln } = binInHand() ?? { bin: '', sgln: '' }
  const items = useScannedItems(screen, { bin, find, toastMs: 5000 })
  const { itemList } = items
  const list: BinItemList<ItemForBin> = {
    bin: { bin, sgln },
    isCount: true,
    // A function rather than the array itself, because `itemList.value` is replaced by a new array
    // after recording or cancelling.
    entries: () => itemList.value,
    // A quantity that yields no number counts as 0, which `areCounted` then refuses.
    countOf: ({ item }) => quantityOf(item.displayQuantity) ?? 0,
    recount(entry, left) {
      entry.item.displayQuantity = left
      if (left <= 0) items.drop(entry)
    },
    movedTo: new Set(),
  }
  const audit = useBinAudit(screen, { appSection: SECTION, list })

  screen.header(() => ({
    title: text('auditTxt'),
    actions: [
      { label: text('searchText'), icon: 'search', onTap: () => typeUpc().then(items.runSearch) },
      { label: text('moreText'), icon: 'more', onTap: showContextMenu },
    ],
  }))

  const showContextMenu = () =>
    $kvContextMenu.showContextMenu({ menuOptions: [printBinLabel({ bin, sgln })] })

  // Coming back from another screen, for example after moving an item, enters again; the check of
  // `isOpen` keeps a running audit from being begun twice.
  screen.onEntered(() => {
    // Another bin has been taken in hand since, so the associate goes back one more screen.
    if (sgln !== screen.params.sgln) void screens.back()
    else if (!audit.isOpen) void audit.begin()
  })

  // Looks up a scanned or typed UPC. Without an open audit it sounds an error and returns nothing,
  // so that no item is listed while the audit is beginning, being recorded or has failed.
  async function find(upc: string) {
    if (!audit.isOpen) return void $audio.error()
    // The usage log identifies this screen by the name 'pickingMain'.
    const call = loggedTogether(SECTION, { upc, sgln, navFromLocation: 'pickingMain' })
    const found = await answerTo(call(AuditService.GetItemInfoForBin, { upc, sgln }), tellItemFailure)
    const listed = itemList.value.find(({ item }) => item.upc === found?.item.upc)
    // What the books had when the item was counted shows later whether a colleague has changed it since.
    if (listed?.currentBinQty) found!.currentBinQty = listed.currentBinQty
    return found
  }

  // Tells whether all quantities can be recorded. `countOf` serves as the test, so a count of 0
  // fails it. An empty list passes, because `record` asks about that case itself.
  async function areCounted(): Promise<boolean> {
    if (await hasRefusedQuantity(itemList.value)) return false
    if (itemList.value.every(list.countOf)) return true
    void $kvBasicPopup.show({ msg: text('errQuantityInvalid') })
    return false
  }

  // Sends the count and tells whether that worked. The list is cleared only on success, so after a
  // failure the associate still has the count and can try again.
  async function record(): Promise<boolean> {
    if (!(await areCounted()) || !(await settleList(list))) return false
    // `settleList` may have removed items that turned out to lie in another bin.
    if (!itemList.value.length && !(await askToDump())) return false
    const isDone = await audit.record()
    if (isDone) itemList.value = []
    return isDone
  }

  // The count is checked before the question, so nobody confirms a list that would be refused. An
  // empty list skips this question because `record` asks whether to dump the bin.
  async function finalizeAudit() {
    if (!(await areCounted())) return
    const isWanted =
      !itemList.value.length || (await askYesOrNo(text('finalizeText'), text('bkrmToolFinalizeBtn')))
    // The associate may have left during the request; then going back would close a different
    // screen.
    if (isWanted && (await record()) && screen.inFront) void screens.back()
  }

  async function giveUp(): Promise<boolean> {
    const isDone = await audit.cancel()
    if (isDone) itemList.value = []
    return isDone
  }

  // `giveUp` empties the list before the screen is left, so `screen.unfinished` doesn't ask a
  // second time.
  async function showCancelPopup() {
    if (
      itemList.value.length &&
      !((await askAboutItems('cancel', 'confirmCancelBin', audit.inDoubt())) && (await giveUp()))
    )
      return
    if (screen.inFront) void screens.back()
  }

  // `ask` returns true to let the associate leave. Yes records, no gives up the audit, and closing
  // the question without a choice stays on the screen.
  screen.unfinished({
    isThere: () => audit.isHeld(),
    async ask() {
      if (!itemList.value.length) return true
      const isWanted = await askAboutItems(
        'binTxt',
        'binningSaveChanges',
        audit.inDoubt(),
        await warnOfRest(list),
      )
      if (isWanted === undefined) return false
      return isWanted ? record() : giveUp()
    },
    undo: audit.letGo,
  })

  return {
    bin,
    audit,
    itemList,
    actions: (entry: ItemForBin) => auditingActions(entry, list, items),
    finalizeAudit,
    showCancelPopup,
  }
}
