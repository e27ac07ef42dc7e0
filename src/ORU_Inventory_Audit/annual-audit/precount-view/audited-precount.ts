import { answerTo, succeeds } from '@/ORU_Mobile/core/ask-back-end'
import { text } from '@/ORU_Mobile/core/text'
import { wasCancelled } from '@/ORU_SOAPClient/service-error'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import type { CountTaskLocation } from '../../common/count-task'
import {
  $invAuditGetMismatch,
  type PrecountMismatch,
} from '../../common/inventory-audit-get-mismatch.service'
import { logged } from '../../common/logged'
import { refuseInPopup } from '../../common/refuse'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import type { CountLabel } from '../../services/print.operations'

/** What is reviewed after an audit, and the label that is printed once that is settled. */
export interface AuditedPrecount {
  mismatch: PrecountMismatch
  label: CountLabel
}

/**
 * Where an audit differs from its precount. Nothing where there is nothing to settle: both agree, or it cannot be
 * known, and the audit is taken back.
 */
export async function mismatchOf(task: CountTaskLocation): Promise<PrecountMismatch | undefined> {
  let failure: unknown
  const mismatch = await answerTo($invAuditGetMismatch.getPrecountMismatch(task), (reason) => {
    failure = reason
  })
  if (mismatch?.items.length) return mismatch
  if (mismatch) $kvToastr.success(text('noCountMismatches'), 5000)
  else {
    if (!wasCancelled(failure)) await refuseInPopup('errGetMismatch')
    await resetAudit(task)
  }
}

async function resetAudit({ fixtureType, departmentId, location, seqNbr }: CountTaskLocation) {
  const reset = logged(AnnualAuditServices.ResetAudit, {
    fixture: fixtureType,
    departmentId,
    location,
    seqNbr,
  })
  const isReset = await succeeds(reset, () => {
    $kvToastr.error(text('errTaskResetFailed'), 3000)
  })
  if (isReset) $kvToastr.success(text('taskResetSuccess'), 3000)
}
