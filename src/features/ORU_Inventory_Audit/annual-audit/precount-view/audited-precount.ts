import { wasCancelled } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { succeeds } from '@/kit/changes'
import { nameOfTask, placeOf, type CountTaskLocation } from '../../common/count-task'
import {
  $invAuditGetMismatch,
  type PrecountMismatch,
} from '../../common/inventory-audit-get-mismatch.service'
import { holderNow, loggedInAudit, type Holder } from '../../common/logged-in-audit'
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
 * known, and the audit is taken back. Nor where another associate has come: `takeBackAudit` sees to that.
 */
export async function mismatchOf(task: CountTaskLocation): Promise<PrecountMismatch | undefined> {
  const isLeft = screens.whetherLeft()
  try {
    // Whoever gave up would lose the audit.
    const comparison = $invAuditGetMismatch.getPrecountMismatch(task)
    const mismatch = await $oruLoading.during(comparison, { canCancel: false })
    if (isLeft()) return
    if (mismatch.items.length) return mismatch
    $kvToastr.success(text('noCountMismatches'), 5000)
  } catch (failure) {
    if (isLeft()) return
    // The search for an unknown item was given up, and this with it.
    if (wasCancelled(failure)) return mismatchOf(task)
    await refuseInPopup('errGetMismatch')
    const explain = () => $kvToastr.error(text('errTaskResetFailed'), 3000)
    if (await resetAudit(task, explain)) $kvToastr.success(text('taskResetSuccess'), 3000)
  }
}

/** For an audit that was left before it was settled. One that agrees with its precount stands. */
export async function takeBackAudit(task: CountTaskLocation, holder: Holder, mayAgree = true) {
  if (mayAgree && (await agrees(task, holder))) return
  const explain = () => void refuseInPopup('auditResetFail')
  if (await resetAudit(task, explain, holder)) $kvToastr.success(text('auditResetSuccess'), 2000)
}

async function agrees(task: CountTaskLocation, { asker, auditId }: Holder): Promise<boolean> {
  const { seqNbr = 1, ...place } = placeOf(task)
  const wanted = { ...place, seqNbr, auditId, forApp: true } as const
  const comparison = loggedInAudit(AnnualAuditServices.GetCountMismatch, wanted, asker)
  return comparison.then(
    ({ items }) => !items.length,
    () => false,
  )
}

/** Takes an audit back. Tells whether that came about. */
function resetAudit(
  task: CountTaskLocation,
  whenRefused: () => void,
  { asker, auditId } = holderNow(),
): Promise<boolean> {
  const { fixtureType: fixture, departmentId, location, seqNbr } = task
  const told = { fixture, departmentId, location, seqNbr, auditId }
  const resetting = loggedInAudit(AnnualAuditServices.ResetAudit, told, asker)
  return succeeds(nameOfTask(task), resetting, whenRefused, { isQuiet: true })
}
