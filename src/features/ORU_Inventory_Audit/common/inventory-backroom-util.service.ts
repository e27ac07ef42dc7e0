import { $oruLoading } from '@/core/overlays/loading'
import { loggedTogether } from '@/kit/ask-back-end'
import { AnnualAuditServices } from '../services/annualAudit.service'
import type { ItemInBin } from '../services/bin.operations'
import { SECTION } from './logged-in-audit'

interface CorrectedItem extends ItemInBin {
  /** Not known of an item that was added. */
  firstCount?: number
  correctCount: number
}

/** No screen uses it. */
export const $invBackroomUtil = {
  /** Puts into a bin, or takes out of it, what its corrected count differs by. Only the usage log tells how it went. */
  submitBackroomMismatch(sgln: string, corrected: readonly CorrectedItem[]) {
    const items = corrected.filter(({ firstCount, correctCount }) => correctCount - firstCount!)
    const run = loggedTogether(SECTION, { items })
    for (const item of items) {
      const more = item.correctCount - item.firstCount!
      const change =
        more > 0
          ? run(AnnualAuditServices.FinalizeBin, { sgln, item, binQty: more })
          : run(AnnualAuditServices.RemoveItemFromBin, { sgln, item, qty: -more })
      $oruLoading.quietly(change).catch(() => {})
    }
  },
}
