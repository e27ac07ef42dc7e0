import { $oruLoading } from '@/core/overlays/loading'
import { loggedTogether } from '@/kit/ask-back-end'
import { AnnualAuditServices } from '../services/annualAudit.service'
import type { ItemInBin } from '../services/bin.operations'
import { SECTION } from './logged-in-audit'

interface CorrectedItem extends ItemInBin {
  /** Missing for an item that the associate added. */
  firstCount?: number
  correctCount: number
}

/** No screen uses this service yet. */
export const $invBackroomUtil = {
  /**
   * Adds to a bin, or removes from it, the difference between the first and the corrected count. Failures appear only
   * in the usage log.
   */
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
