import { PickingServicesPublic } from '@/back-end/operations/picking'
import { failedWith } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { unlogged } from '@/kit/ask-back-end'
import { seenAt, succeeds } from '@/kit/changes'
import { askForScan } from '@/kit/scanning/ask-for-scan'
import { nameOfPallet } from '@/shared/pallets/pallet-steps'

/** Picks a whole pallet in a club, also one for which nobody had asked. */
export const $createAndWorkPickFlow = {
  start(whenPicked?: () => void) {
    const scanned = new Set<string>()
    const popup = askForScan({ title: text('scanPallet'), onScanned: (palletID) => void pick(palletID) })

    /** A pallet that is scanned twice is one pallet. */
    async function pick(palletID: string) {
      if (!palletID || scanned.has(palletID)) return
      scanned.add(palletID)
      const change = unlogged(PickingServicesPublic.WorkPickTallis, { palletID })
      const whenRefused = (failure: unknown) => $kvToastr.error(text(whyNot(failure)), 3000)
      // What is picked has left the pallet.
      const words = seenAt(nameOfPallet(palletID), text('managePalletTitle'))
      const isPicked = await succeeds(words, change, whenRefused, { lookAgain: whenPicked })
      popup.close()
      if (!isPicked) return
      $kvToastr.success(text('pickComplete'), 3000)
      whenPicked?.()
    }
  },
}

function whyNot(failure: unknown): TextKey {
  if (failedWith(failure, 404)) return 'errPickPalletInvalidNoItem'
  return failedWith(failure, 400) ? 'errPickPalletInvalid' : 'errCannotPickPallet'
}
