import { wasCancelled } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { succeeds } from '@/kit/ask-back-end'
import type { CountTaskLocation } from '../../common/count-task'
import {
  $invAuditGetMismatch,
  type PrecountMismatch,
} from '../../common/inventory-audit-get-mismatch.service'
import { loggedInAudit } from '../../common/logged-in-audit'
import type { Barcode } from '../../common/precount-label'
import { refuseInPopup } from '../../common/refuse'
import { AnnualAuditServices } from '../../services/annualAudit.service'

/** What is reviewed after an audit, and what its label will show. */
export interface AuditedPrecount {
  mismatch: PrecountMismatch
  barcode: Barcode
}

/**
 * Where an audit differs from its precount. Nothing where there is nothing to settle: both agree, or it cannot be
 * known, and the audit is taken back.
 */
export async function mismatchOf(task: CountTaskLocation): Promise<PrecountMismatch | undefined> {
  const isLeft = screens.whetherLeft()
  try {
    // Whoever gave up would lose the audit.
    const comparison = $invAuditGetMismatch.getPrecountMismatch(task)
    const mismatch = await $oruLoading.during(comparison, { canCancel: false })
    if (mismatch.items.length) return mismatch
    $kvToastr.success(text('noCountMismatches'), 5000)
  } catch (failure) {
    // The search for an unknown item was given up, and this with it.
    if (wasCancelled(failure) && !isLeft()) return mismatchOf(task)
    if (!wasCancelled(failure)) await refuseInPopup('errGetMismatch')
    if (await resetAudit(task)) $kvToastr.success(text('taskResetSuccess'), 3000)
    else $kvToastr.error(text('errTaskResetFailed'), 3000)
  }
}

/** Takes an audit back. Tells whether that came about. */
export function resetAudit({ fixtureType, departmentId, location, seqNbr }: CountTaskLocation) {
  const told = { fixture: fixtureType, departmentId, location, seqNbr }
  return succeeds(loggedInAudit(AnnualAuditServices.ResetAudit, told), () => {}, { canCancel: false })
}
