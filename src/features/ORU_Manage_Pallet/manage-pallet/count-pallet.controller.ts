import { broadcast } from '@/core/events'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { repeatable, succeeds } from '@/kit/changes'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import { inPopup } from '@/kit/telling'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import type { PalletAuditStart } from '@/shared/pallets/pallet-steps'
import { ManagePalletServices } from '../services/managePallet.service'
import { askWhoLeaves, toFormerScreen } from './items-on-pallet/leaving'
import { changesOf } from './items-on-pallet/pallet-changes'
import { isKnown } from './items-on-pallet/pallet-item'
import { usePallet } from './items-on-pallet/use-pallet'

/** Counts a pallet: the store takes what stands on the screen for all that it holds. */
export function CountPalletController(screen: Screen<'managePallet'>, audit: PalletAuditStart) {
  const pallet = usePallet(screen, { title: 'auditPallet', leave, isCount: true })
  const { palletId, name, items } = pallet
  /** Whoever could not give the count up is not held any longer: its pallet opens as a count again. */
  let isGivenUp = false
  /** What stands here is still to be handed in, also when somebody else has taken the pallet over. */
  const isOpen = () => !!audit.isTakenOver || $commonAisleServices.auditInHand(palletId) === audit

  // The same pallet was opened elsewhere meanwhile, and its count ended there.
  screen.onEntered(() => {
    if (!isOpen()) void screens.back()
  })

  async function finalize() {
    if (!items.areCounted()) return
    // What has joined the pallet since may need one.
    if (!items.expDate && items.isExpDateRequired() && !(await items.askForExpDate())) return
    // Left out, it would be off the pallet: that is for the associate to say.
    const unknown = items.itemsShown.find((row) => !isKnown(row))
    if (unknown) return void $kvToastr.error(unknown.upc + text('errItemDetailsUPC'), 3000)
    const counted = items.itemsOnPallet.filter((row) => !row.delete)
    const question = withBin('finalizePalletAudit', 'confirmFinalize')
    const msg = counted.length ? question : `${question}\n${text('palletWillBeEmpty')}`
    if (!(await askYesOrNo(text('msgText'), msg))) return
    const count = $commonAisleServices.finalizePalletAudit(audit, counted, items.expDate)
    if (!(await succeeds(repeatable(name), count, inPopup('errNoPAFinalize'), { canCancel: false }))) return
    if (screen.inFront) await screens.back()
    $kvToastr.success(text('palletFinalized'), 3000)
    broadcast('palletChanged', palletId)
  }

  /** What was counted is only given up by whoever says so. */
  async function leave() {
    if (changesOf(items).areThere || ((await cancel()) && screen.inFront)) void screens.back()
  }

  function cancel() {
    isGivenUp = true
    return $commonAisleServices.cancelAudit(audit)
  }

  askWhoLeaves(screen, {
    isThere: () => isOpen() && !isGivenUp,
    title: 'msgText',
    msg: () => withBin('cancelPalletAudit', 'confirmCancelBin'),
    name,
    async decide(isYes, to) {
      if (!isYes) return false
      keepDate()
      return (audit.isTakenOver || (await cancel())) && toFormerScreen(screen, to)
    },
  })

  /** The date on the pallet holds, whoever counts it. */
  function keepDate() {
    if (!changesOf(items).isDateChanged) return
    const change = { user: user.getUser(), palletID: palletId, palletExpDate: items.expDate, UPCList: [] }
    const update = ManagePalletServices.ALUpdatePalletUPCQuantities(change)
    void succeeds(repeatable(name, keepDate), update, 'unableToUpdateExpDate', { isQuiet: true })
  }

  /** A pallet that was scanned anywhere has no bin to return to. */
  const withBin = (question: TextKey, otherwise: TextKey) =>
    audit.location ? `${text(question)} ${audit.location}` : text(otherwise).trim()

  return { pallet, actText: 'finalizeText' as const, act: finalize }
}
