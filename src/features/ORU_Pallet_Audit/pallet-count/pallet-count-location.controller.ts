/*
 * Lists the bins that hold pallets to count for the categories in the screen's parameters. The
 * places load at once, and each becomes a row with a readable bin name and a trimmed `sgln`. If
 * there are none, the associate is told and leaves, whether the reply is an empty list or a named
 * error. Opening a row remembers the bin and passes the same categories on.
 */
import { computed } from 'vue'
import { hasNamedError, wasCancelled } from '@/back-end/service-error'
import { formatAisleFromObj } from '@/core/formats/helpers'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import type { RowAction } from '@/kit/lists/row-action'
import { leaveEmpty } from '@/kit/telling'
import { $printerSetup } from '@/shared/ORU_Printing/printing/printer-setup.service'
import { takeInHand } from '@/shared/bins/bin-selection'
import { PalletCountServices } from '../services/palletCount.service'
import { useScannedPallet } from './scan-pallet'

/** Lists the places with pallets to count, in one category, in several or in all. */
export function palletCountLocationController(screen: Screen<'palletCountLocation'>) {
  // Without a category, the screen shows all of them. Several arrive as one text, so '3,9' becomes
  // ['3', '9'] below.
  const { catNbr = 'all', catDesc } = screen.params
  const allDepts = catNbr === 'all'
  const deptNbrs = allDepts ? [] : catNbr.split(',')
  const search = useScannedPallet(screen)
  screen.header(() => ({ title: text('auditPallet'), actions: [search] }))

  const places = useAnswer(screen, {
    ask: () => PalletCountServices.ALGetDeptPalletAuditLoc({ user: user.getUser(), allDepts, deptNbrs }),
    whenFailed(failure) {
      if (wasCancelled(failure)) return
      // The store's server reports an error if there are no such places.
      if (hasNamedError(failure)) return tellNone()
      // Any other failure leaves nothing to show, so the screen closes after the message.
      $kvToastr.error(text('errBinList'), 3000)
      void screens.back()
    },
    // An empty list counts as an answer, not a failure, so it is handled here.
    whenAnswered: ({ length }) => void (length || tellNone()),
  })
  void places.ask()

  // Read only inside the callbacks above, so it has to be set before a reply reaches them.
  const tellNone = () => void leaveEmpty('ALGetNoLocationsInCat')

  // The heading for several categories is their joined numbers, such as "3,9". For one it is the
  // description, or the number if there is no description.
  return {
    places,
    category: allDepts ? text('allCatgs') : deptNbrs.length > 1 ? deptNbrs.join() : (catDesc ?? catNbr),
    rows: computed(() =>
      (places.answer ?? []).map((place) => ({ bin: formatAisleFromObj(place), sgln: place.sgln.trim() })),
    ),
    actions: ({ sgln }: { sgln: string }): RowAction[] => [
      {
        name: text('printLabel'),
        onTap: () => $printerSetup.show({ context: 'al', id: sgln, autoPrint: true }),
      },
    ],
    // The bin is taken in hand before the move, because the next controller looks it up for its
    // own screen.
    open(place: { bin: string; sgln: string }) {
      takeInHand(place)
      void $stateLoader.go('palletCountPallets', { sgln: place.sgln, deptNbrs, allDepts })
    },
  }
}
