import { broadcast } from '@/core/events'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { succeeds } from '@/kit/ask-back-end'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import type { PalletAuditStart } from '@/shared/pallets/pallet-steps'
import { ManagePalletServices } from '../services/managePallet.service'
import { whyNotCounted } from './items-on-pallet/count-new-pallet'
import { staysBehind, titleOfQuestion } from './items-on-pallet/leaving'
import { changesOf } from './items-on-pallet/pallet-changes'
import { isKnown } from './items-on-pallet/pallet-item'
import { usePallet } from './items-on-pallet/use-pallet'

/** Counts a pallet: the store takes what stands on the screen for all that it holds. */
export function CountPalletController(screen: Screen<'managePallet'>, audit: PalletAuditStart) {
  const pallet = usePallet(screen, { title: 'auditPallet', leave: () => void giveUp() })
  const { palletId, items } = pallet
  let isSending = false
  let isOver = false
  const isOpen = () => $commonAisleServices.auditInHand(palletId)?.auditStartTime === audit.auditStartTime

  // The same pallet was opened elsewhere meanwhile, and its count ended there.
  screen.onEntered(() => {
    if (!isOpen()) void screens.back()
  })

  async function finalize() {
    if (!items.areCounted()) return
    // Left out, it would be off the pallet: that is for the associate to say.
    const unknown = items.itemsShown.find((row) => !isKnown(row))
    if (unknown) return void $kvToastr.success(unknown.upc + text('errItemDetailsUPC'), 3000)
    if (!(await askYesOrNo(text('msgText'), withBin('finalizePalletAudit', 'confirmFinalize')))) return
    const counted = items.itemsOnPallet.filter((row) => !row.delete)
    isSending = true
    const count = $commonAisleServices.finalizePalletAudit(audit, counted, items.expDate)
    const isTaken = await succeeds(count, tellFailure, { canCancel: false })
    isSending = false
    if (!isTaken) return
    isOver = true
    if (screen.inFront) await screens.back()
    $kvToastr.success(text('palletFinalized'), 3000)
    broadcast('palletChanged', palletId)
  }

  function tellFailure(failure: unknown) {
    void $kvBasicPopup.show({ msg: whyNotCounted(failure), onTap: () => void giveUp() })
  }

  async function giveUp() {
    if ((await cancel()) && screen.inFront) void screens.back()
  }

  /** Whoever could not give the count up is not held any longer: its pallet opens as a count again. */
  function cancel() {
    isOver = true
    return $commonAisleServices.cancelAudit(audit)
  }

  screen.onBeforeLeave(async ({ state }) => {
    if (isSending) return false
    if (isOver || !isOpen() || (screen.inFront && staysBehind(state))) return true
    const title = titleOfQuestion(screen, palletId, 'msgText')
    if (!(await askYesOrNo(title, withBin('cancelPalletAudit', 'confirmCancelBin')))) return false
    keepDate()
    return (await cancel()) && ((screen.inFront && screens.behind) || true)
  })

  /** The date on the pallet holds, whoever counts it. */
  function keepDate() {
    if (!changesOf(items, pallet.storedDate).isDateChanged) return
    const change = { user: user.getUser(), palletID: palletId, palletExpDate: items.expDate, UPCList: [] }
    ManagePalletServices.ALUpdatePalletUPCQuantities(change).catch(() => {})
  }

  /** A pallet that was scanned anywhere has no bin to return to. */
  const withBin = (question: TextKey, otherwise: TextKey) =>
    audit.location ? `${text(question)} ${audit.location}` : text(otherwise).trim()

  return { pallet, actText: 'finalizeText' as const, act: finalize }
}
