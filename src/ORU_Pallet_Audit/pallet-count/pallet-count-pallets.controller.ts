/*
 * Lists the pallets to count in one location and lets the associate count, remove, create or
 * relabel them. The screen's parameters become a list of departments and a place, and that place
 * goes with each count or new pallet started from here, scans included. The list is asked for on
 * start, and again after a removal that leaves other pallets.
 */
import { succeeds, useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { inPopup, lookAgainAfter, tellAndLeave } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { $commonAisleServices } from '@/ORU_Mobile/services/commonAisleServices.service'
import type { PalletPlace } from '@/ORU_Mobile/services/pallet-steps'
import { $printerSetup } from '@/ORU_Printing/printing/printer-setup.service'
import { failedWith, wasCancelled } from '@/ORU_SOAPClient/service-error'
import { AisleLocationServicesPublic } from '@/ORU_SOAPClient/services/aisleLocation.service.public'
import { askToRemove } from '@/ORU_Widgets_Components/components/adv-popup/ask-to-remove'
import type { RowAction } from '@/ORU_Widgets_Components/components/swipe-row/row-action'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { binOn } from '@/ORU_Widgets_Components/widgets/bin-list/bin-selection'
import type { PalletAuditPallet } from '../services/adapters/palletCount-adapter.service'
import { PalletCountServices } from '../services/palletCount.service'
import { useScannedPallet } from './scan-pallet'

/** The pallets that are to be counted in one place. */
export function palletCountPalletsController(screen: Screen<'palletCountPallets'>) {
  const { sgln = '', deptNbrs = '', allDepts: all } = screen.params
  // All departments are meant if the flag says so or if no numbers came. With 'true', numbers that
  // came along are ignored.
  const allDepts = all === 'true' || !deptNbrs
  // '12,34' becomes ['12', '34'] and '12' becomes ['12'], which the place below carries as the
  // plain text '12'.
  const wanted = allDepts ? undefined : deptNbrs.split(',')
  const bin = binOn(screen)?.bin ?? ''
  // The check takes a single category as it stands.
  const place: PalletPlace = { locationId: sgln, deptNbrs: wanted?.[1] ? wanted : wanted?.[0], bin }
  const search = useScannedPallet(screen, place)
  screen.header(() => ({ title: text('auditPallet'), actions: [search] }))

  const pallets = useAnswer(screen, {
    ask: () =>
      PalletCountServices.ALGetDeptPalletAuditSummary({
        user: user.getUser(),
        sgln,
        allDepts,
        deptNbrs: wanted,
      }),
    // A cancelled request passes without a word. A 404 means that nothing is left to count here,
    // so it is told as a success and the screen goes back. Other failures are told as errors.
    whenFailed(failure) {
      if (wasCancelled(failure)) return
      if (!failedWith(failure, 404)) return void tellAndLeave(screen, text('ALGetPalletsInLocError'))
      $kvToastr.success(text('ALGetNoPalletsInLoc'), 3000)
      void screens.back()
    },
  })
  void pallets.ask()

  async function remove({ palletID }: PalletAuditPallet) {
    const removal = AisleLocationServicesPublic.ALRemovePalletFromSection({
      user: user.getUser(),
      palletID,
      appName: true,
    })
    // Taken from the list as it stands when the removal starts, so that a later answer cannot
    // change the decision below.
    const isLast = pallets.answer?.length === 1
    const wait = { holdsScans: false, canCancel: false }
    // askAgain is handed to the failure handler because a failed removal returns before the
    // askAgain further down.
    const whenFailed = lookAgainAfter(inPopup('aisleRemovePalletError'), pallets.askAgain)
    if (!(await succeeds(removal, whenFailed, wait))) return
    // Without the last pallet there is no list to show. The check for the front keeps this from
    // closing another screen that the associate opened during the removal.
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
        // The question names the pallet by its item, or by its ID where the description is null or
        // undefined. The removal itself runs only through the `remove` callback.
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
    // Counts with the same place as a scanned pallet, so both ways start the same audit.
    count: (palletID: string) => void $commonAisleServices.createAudit(palletID, place),
    create: () => void $stateLoader.go('createPallet', { location: place }),
  }
}
