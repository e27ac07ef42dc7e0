import { PickingServicesPublic } from '@/back-end/operations/picking'
import { failedWith } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { unlogged } from '@/kit/ask-back-end'
import { seenAt, succeeds } from '@/kit/changes'
import { askForScan } from '@/kit/scanning/ask-for-scan'
import { nameOfPallet } from '@/shared/pallets/pallet-steps'

/** Picks a whole pallet in a club, even if it isn't listed for picking. */
export const $createAndWorkPickFlow = {
  start(whenPicked?: () => void) {
    const scanned = new Set<string>()
    const popup = askForScan({ title: text('scanPallet'), onScanned: (palletID) => void pick(palletID) })

    /** The same pallet may be scanned twice, but is picked only once. */
    async function pick(palletID: string) {
      if (!palletID || scanned.has(palletID)) return
      scanned.add(palletID)
      const change = () => unlogged(PickingServicesPublic.WorkPickTallis, { palletID })
      const whenRefused = (failure: unknown) => $kvToastr.error(text(whyNot(failure)), 3000)
      // A picked pallet is empty afterwards, so its own screen shows whether the pick was recorded.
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
