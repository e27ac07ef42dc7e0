import { PickingServicesPublic } from '@/back-end/operations/picking'
import { failedWith } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import { text, type TextKey } from '@/core/text'
import { unlogged } from '@/kit/ask-back-end'
import { askForScan } from '@/kit/scanning/ask-for-scan'

/** Picks a whole pallet in a club, also one for which nobody had asked. */
export const $createAndWorkPickFlow = {
  start(whenPicked?: () => void) {
    const scanned = new Set<string>()
    const popup = askForScan({ title: text('scanPallet'), onScanned: (palletID) => void pick(palletID) })

    /** A pallet that is scanned twice is one pallet. */
    async function pick(palletID: string) {
      if (!palletID || scanned.has(palletID)) return
      scanned.add(palletID)
      const outcome = await unlogged(PickingServicesPublic.WorkPickTallis, { palletID }).then(
        () => 'pickComplete' as const,
        whyNot,
      )
      popup.close()
      $kvToastr.success(text(outcome), 3000)
      if (outcome === 'pickComplete') whenPicked?.()
    }
  },
}

function whyNot(failure: unknown): TextKey {
  if (failedWith(failure, 404)) return 'errPickPalletInvalidNoItem'
  return failedWith(failure, 400) ? 'errPickPalletInvalid' : 'errCannotPickPallet'
}
