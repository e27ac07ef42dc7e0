import { ref, watch } from 'vue'
import type { ItemForBin } from '@/back-end/adapters/item-for-bin'
import { $audio } from '@/core/device/audio'
import { quantityOf } from '@/core/formats/quantity'
import type { Place, Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { answerTo, loggedTogether } from '@/kit/ask-back-end'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { $kvContextMenu } from '@/kit/dialogs/show-context-menu'
import { useBinAudit } from '@/shared/bins/bin-audit'
import { binInHand } from '@/shared/bins/bin-selection'
import { printBinLabel, typeUpc } from '@/shared/bins/bin-work'
import { askAboutItems, leaveBin, nextAfterBin, staysBehind } from '@/shared/bins/leaving-a-bin'
import { tellItemFailure, useScannedItems } from '@/shared/bins/scanned-items'
import { AuditService } from '../services/audit.service'
import { auditingActions, SECTION } from './working-a-bin/auditing-actions'

/** Counts what a bin holds. The books follow the count. */
export function AuditingMainController(screen: Screen<'auditingMain'>) {
  const { bin, sgln } = binInHand() ?? { bin: '', sgln: '' }
  const audit = useBinAudit(screen, { appSection: SECTION, sgln })
  const items = useScannedItems(screen, { find, toastMs: 5000 })
  const { itemList } = items
  const isEnding = ref(false)
  /** Where the associate was last held back from going. */
  let wanted: Place | undefined
  // Whoever counts on wants the audit after all.
  watch(itemList, () => (audit.isGivenUp = false), { deep: true })

  screen.header(() => ({
    title: text('auditTxt'),
    actions: [
      { label: text('searchText'), icon: 'search', onTap: () => typeUpc().then(items.runSearch) },
      { label: text('moreText'), icon: 'more', onTap: showContextMenu },
    ],
  }))

  const showContextMenu = () =>
    $kvContextMenu.showContextMenu({ menuOptions: [printBinLabel({ bin, sgln })] })

  screen.onBeforeEnter(() => (wanted = undefined))
  screen.onEntered(() => {
    // Built anew on the way back, when another bin is in hand.
    if (sgln !== screen.params.sgln) void screens.back()
    else if (!audit.isOpen) void audit.begin()
  })

  async function find(upc: string) {
    if (!audit.isOpen) return void $audio.error()
    // By this name the usage log knows where the scan was made.
    const call = loggedTogether(SECTION, { upc, sgln, navFromLocation: 'pickingMain' })
    return answerTo(call(AuditService.GetItemInfoForBin, { upc, sgln }), tellItemFailure)
  }

  function areCounted(): boolean {
    if (itemList.value.every((entry) => counted(entry).displayQuantity)) return true
    void $kvBasicPopup.show({ msg: text('errQuantityInvalid') })
    return false
  }

  /** Until the back end has answered nothing joins the list, or it would be lost with it. */
  async function end(how: 'record' | 'cancel'): Promise<boolean> {
    if (how === 'record' && !areCounted()) return false
    isEnding.value = true
    const isOver = await (how === 'record' ? audit.record(itemList.value.map(counted)) : audit.cancel())
    isEnding.value = false
    if (isOver) itemList.value = []
    return isOver
  }

  async function finalizeAudit() {
    if (!areCounted()) return
    const isWanted = await askYesOrNo(text('finalizeText'), text('bkrmToolFinalizeBtn'))
    if (isWanted && (await end('record'))) void leaveBin(screen, wanted)
  }

  async function showCancelPopup() {
    if (!itemList.value.length) return void screens.back()
    const isWanted = await askAboutItems('cancel', 'confirmCancelBin')
    if (isWanted && (await end('cancel'))) void leaveBin(screen, wanted)
  }

  screen.onBeforeLeave(async (to) => {
    wanted = to
    if (isEnding.value || items.isFinding.value) return false
    if (!audit.isOpen || staysBehind(to)) return true
    if (itemList.value.length && !audit.isGivenUp) {
      const isWanted = await askAboutItems('binTxt', 'binningSaveChanges')
      if (isWanted === undefined || !(await end(isWanted ? 'record' : 'cancel'))) return false
    }
    return nextAfterBin(to)
  })
  screen.onLeft(() => {
    if (staysBehind(screens.front!)) return
    itemList.value = []
    void audit.letGo()
  })

  return {
    bin,
    audit,
    itemList,
    isEnding,
    actions: (entry: ItemForBin) => auditingActions(entry, sgln, items),
    finalizeAudit,
    showCancelPopup,
  }
}

const counted = ({ item }: ItemForBin) => ({ ...item, displayQuantity: quantityOf(item.displayQuantity) })
