/*
 * Lists the pallets to count in one bin and lets the associate count, create, remove or relabel
 * them. The bin and categories from the parameters form one `place`, which scanning, counting and
 * creating share. A removal first reads the list again, then asks the store, and ends with a fresh
 * list or by leaving the screen.
 */
import { AisleLocationServicesPublic } from '@/back-end/operations/aisle-location'
import { failedWith, orNone, wasCancelled } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { seenAt, succeeds } from '@/kit/changes'
import { askToRemove } from '@/kit/dialogs/ask-to-remove'
import type { RowAction } from '@/kit/lists/row-action'
import { isStillTrue } from '@/kit/still-true'
import { inPopup, leaveEmpty, tellAndLeave } from '@/kit/telling'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import { binOn } from '@/shared/bins/bin-selection'
import { nameOfPallet, type PalletPlace } from '@/shared/pallets/pallet-steps'
import type { PalletAuditPallet } from '../services/adapters/palletCount-adapter.service'
import { PalletCountServices } from '../services/palletCount.service'
import { useScannedPallet } from './scan-pallet'

/** Lists the pallets to count in one place. */
export function palletCountPalletsController(screen: Screen<'palletCountPallets'>) {
  const { sgln = '', deptNbrs = '', allDepts: all } = screen.params
  // Parameters are compared as text, so only 'true' sets this. Without any categories it is also
  // true, so that the request never has neither.
  const allDepts = all === 'true' || !deptNbrs
  const wanted = allDepts ? undefined : deptNbrs.split(',')
  // Empty if no bin was taken in hand for this screen. The removal message then uses the screen's
  // title instead.
  const bin = binOn(screen)?.bin ?? ''
  // The operation that checks the place wants a single category as text, and several as a list.
  const place: PalletPlace = { locationId: sgln, deptNbrs: wanted?.[1] ? wanted : wanted?.[0], bin }
  const search = useScannedPallet(screen, place)
  screen.header(() => ({ title: text('auditPallet'), actions: [search] }))

  // Used both to fill the list and to check a single pallet before its removal, so both ask about
  // the same place and categories.
  const readPallets = () =>
    PalletCountServices.ALGetDeptPalletAuditSummary({
      user: user.getUser(),
      sgln,
      allDepts,
      deptNbrs: wanted,
    })
  const pallets = useAnswer(screen, {
    ask: readPallets,
    // A 404 means that the place has no pallets left to count, so it gets its own message. Other
    // failures are told as errors, and a cancelled request says nothing.
    whenFailed(failure) {
      if (wasCancelled(failure)) return
      if (!failedWith(failure, 404)) return void tellAndLeave(screen, text('ALGetPalletsInLocError'))
      void leaveEmpty('ALGetNoPalletsInLoc')
    },
  })
  void pallets.ask()

  /** Checks that no colleague has counted the pallet meanwhile, or moved it to another bin. */
  const isStillDue = (palletID: string) =>
    isStillTrue({
      shown: true,
      // A 404 counts as an empty list here, so the pallet is no longer due. Other failures go to
      // `whenFailed`.
      read: async () => (await orNone(readPallets(), 404)).some((pallet) => pallet.palletID === palletID),
      // Reloads the list, so that it no longer shows the outdated pallet, and gives the pallet's
      // name for the message.
      whenNew() {
        pallets.askAgain()
        return nameOfPallet(palletID)
      },
      whenFailed: inPopup('aisleRemovePalletError'),
    })

  // The check comes first, so that a pallet that is no longer due here isn't removed on the
  // strength of an old list. Each step ends the removal if it doesn't succeed.
  async function remove({ palletID }: PalletAuditPallet) {
    if (!(await isStillDue(palletID))) return
    const asked = { user: user.getUser(), palletID, appName: true }
    const removal = () => AisleLocationServicesPublic.ALRemovePalletFromSection(asked)
    // Read before the removal, because the list may be loaded again while it runs.
    const isLast = pallets.answer?.length === 1
    const wait = { holdsScans: false, canCancel: false, lookAgain: pallets.askAgain }
    const whenRefused = inPopup('aisleRemovePalletError')
    const words = seenAt(nameOfPallet(palletID), bin || text('auditPallet'))
    if (!(await succeeds(words, removal, whenRefused, wait))) return
    // With the last pallet gone, there is nothing to reload. Goes back only if this screen is
    // still in front, or else it would close whatever the associate has opened since.
    if (isLast) return void (screen.inFront && screens.back())
    pallets.askAgain()
    $kvToastr.success(`${text('palletDeletedSuccessText')}: ${palletID}`, 5000)
  }

  return {
    pallets,
    bin,
    actions: (pallet: PalletAuditPallet): RowAction[] => [
      {
        name: text('itemMissing'),
        isBad: true,
        // Nothing is removed on the tap itself. `remove` runs from the dialog, so its check sees
        // the state after the associate has confirmed. A pallet without a description is named by
        // its ID.
        onTap: () =>
          askToRemove({
            kind: 'palletText',
            name: pallet.itemDesc ?? pallet.palletID,
            remove: () => remove(pallet),
            holdsScans: false,
          }),
      },
      {
        name: text('printLabel'),
        onTap: () => $printerSetup.show({ context: 'pallet', id: pallet.palletID }),
      },
    ],
    // Passes on the same `place` as a scan does, so both ways of starting a count refer to the
    // same bin and categories.
    count: (palletID: string) => void $commonAisleServices.createAudit(palletID, place),
    create: () => void $stateLoader.go('createPallet', { location: place }),
  }
}
