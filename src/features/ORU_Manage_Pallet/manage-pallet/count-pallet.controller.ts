import { broadcast } from '@/core/events'
import { quantityOf } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { repeatable, succeeds } from '@/kit/changes'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import { isStillTrue } from '@/kit/still-true'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import type { PalletAuditStart, PalletDetails } from '@/shared/pallets/pallet-steps'
import { ManagePalletServices } from '../services/managePallet.service'
import { askWhoLeaves, toFormerScreen } from './items-on-pallet/leaving'
import { changesOf, heldOn, keepSent, readBeforeChange } from './items-on-pallet/pallet-changes'
import { isKnown, type PalletItemRow } from './items-on-pallet/pallet-item'
import { usePallet } from './items-on-pallet/use-pallet'

/** Counts a pallet. The store's records take over the list on the screen as the pallet's whole content. */
export function CountPalletController(screen: Screen<'managePallet'>, audit: PalletAuditStart) {
  const pallet = usePallet(screen, { title: 'auditPallet', leave, isCount: true })
  const { palletId, name, items } = pallet
  /** When the count began. If the store reports another time, the count was ended elsewhere and begun again. */
  let startKnown = audit.auditStartTime
  /** Whether the count on the screen is still to be recorded, even if somebody else has taken the pallet over. */
  const isOpen = () => !!audit.isTakenOver || $commonAisleServices.auditInHand(palletId) === audit

  // The associate may have opened the same pallet from another screen and ended the count there.
  screen.onEntered(() => {
    if (!isOpen()) void screens.back()
  })

  async function finalize() {
    if (!items.areCounted()) return
    // Items that were added since the start may need an expiration date.
    if (!items.expDate && items.isExpDateRequired() && !(await items.askForExpDate())) return
    // The store can't count an item that it doesn't know, so the associate must remove it from the list first.
    const unknown = items.itemsShown.find((row) => !isKnown(row))
    if (unknown) return void $kvToastr.error(unknown.upc + text('errItemDetailsUPC'), 3000)
    const counted = items.itemsOnPallet.filter((row) => !row.delete)
    const question = withBin('finalizePalletAudit', 'confirmFinalize')
    const msg = counted.length ? question : `${question}\n${text('palletWillBeEmpty')}`
    if (!(await askYesOrNo(text('msgText'), msg))) return
    if (!(await isNewest(counted))) return
    const count = () => $commonAisleServices.finalizePalletAudit(audit, counted, items.expDate)
    const { tellNotFinalized } = $commonAisleServices
    const lookAgain = () => counted.forEach(keepSent)
    if (!(await succeeds(repeatable(name), count, tellNotFinalized, { canCancel: false, lookAgain }))) return
    if (screen.inFront) await screens.back()
    $kvToastr.success(text('palletFinalized'), 3000)
    broadcast('palletChanged', palletId)
  }

  /**
   * Checks that nobody has changed or counted the pallet since it was loaded. Changes that match this count are fine.
   */
  const isNewest = (counted: readonly PalletItemRow[]) => {
    const before = pallet.read.answer!.details
    let now: PalletDetails | undefined
    return isStillTrue<number[]>({
      shown: [],
      async read() {
        await $commonAisleServices.goOnWithAudit(audit)
        now = await readBeforeChange(palletId, items)
        const isBegunAnew = startKnown && startKnown !== audit.auditStartTime
        const upcs = [...before.itemData, ...now.itemData].map(({ UPC }) => parseInt(UPC, 10))
        return [...new Set([...upcs, ...counted.map(({ upc }) => upc)])].filter((upc) => {
          const held = heldOn(now, upc)
          const own = quantityOf(counted.find((row) => row.upc === upc)?.displayQuantity) ?? 0
          if (held === items.itemsOnPallet.find((row) => row.upc === upc)?.sentQuantity) return false
          return held !== own && (isBegunAnew || held !== heldOn(before, upc))
        })
      },
      async whenNew(upcs) {
        // If the count was ended elsewhere, the next try begins it again.
        audit.auditStartTime = startKnown = undefined
        await pallet.readAgain(now)
        const nameOf = (wanted: number) =>
          items.itemsOnPallet.find(({ upc }) => upc === wanted)?.description ?? wanted
        return upcs.map((upc) => `${nameOf(upc)}: ${heldOn(now, upc)}`).join('\n')
      },
      whenFailed: $commonAisleServices.tellNotFinalized,
    })
  }

  /** If there are changes, leaving asks before the count is cancelled. */
  async function leave() {
    if (changesOf(items).areThere || ((await cancel()) && screen.inFront)) void screens.back()
  }

  async function cancel(): Promise<boolean> {
    const isCancelled = await $commonAisleServices.cancelAudit(audit)
    // The associate can leave without another question. Only then is the count cancelled in the background.
    if (!isCancelled) screen.unfinished({ isThere: isOpen, undo: () => $commonAisleServices.giveBack(audit) })
    return isCancelled
  }

  askWhoLeaves(screen, {
    isThere: isOpen,
    title: 'msgText',
    msg: () => withBin('cancelPalletAudit', 'confirmCancelBin'),
    name,
    async decide(isYes, to) {
      if (!isYes) return false
      keepDate()
      return (audit.isTakenOver || (await cancel())) && toFormerScreen(screen, to)
    },
  })

  /** Saves a changed expiration date even if the count is cancelled. */
  function keepDate() {
    if (!changesOf(items).isDateChanged) return
    const change = { user: user.getUser(), palletID: palletId, palletExpDate: items.expDate, UPCList: [] }
    const update = () => ManagePalletServices.ALUpdatePalletUPCQuantities(change)
    void succeeds(repeatable(name, keepDate), update, 'unableToUpdateExpDate', { isQuiet: true })
  }

  /** A pallet opened by a scan on the start screen has no bin to go back to. */
  const withBin = (question: TextKey, otherwise: TextKey) =>
    audit.location ? `${text(question)} ${audit.location}` : text(otherwise).trim()

  return { pallet, actText: 'finalizeText' as const, act: finalize }
}
