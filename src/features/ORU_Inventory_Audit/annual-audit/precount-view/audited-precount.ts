import { wasCancelled } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { beforeAnotherTry } from '@/core/requests-under-way'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { report } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { nameOfTask, placeOf, type CountTaskLocation } from '../../common/count-task'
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
    // The search for an unknown item was given up, and this with it. The next associate has nothing to do with it.
    if (wasCancelled(failure)) {
      await beforeAnotherTry()
      return isLeft() ? undefined : mismatchOf(task)
    }
    await new Promise((goOn) => report(failure, () => refuseInPopup('errGetMismatch').then(goOn)))
    const explain = () => $kvToastr.error(text('errTaskResetFailed'), 3000)
    await resetAudit(task, explain, () => $kvToastr.success(text('taskResetSuccess'), 3000))
  }
}

/** For an audit that was left before it was settled. One that agrees with its precount stands. */
export async function takeBackAudit(task: CountTaskLocation, mayAgree = true) {
  if (mayAgree && (await agrees(task))) return
  const explain = () => void refuseInPopup('auditResetFail')
  await resetAudit(task, explain, () => $kvToastr.success(text('auditResetSuccess'), 2000))
}

async function agrees(task: CountTaskLocation): Promise<boolean> {
  const { seqNbr = 1, ...place } = placeOf(task)
  const wanted = { ...place, seqNbr, forApp: true } as const
  const comparison = loggedInAudit(AnnualAuditServices.GetCountMismatch, wanted)
  return comparison.then(
    ({ items }) => !items.length,
    () => false,
  )
}

/** Takes an audit back. */
async function resetAudit(task: CountTaskLocation, whenRefused: () => void, whenDone: () => void) {
  const { fixtureType: fixture, departmentId, location, seqNbr } = task
  const told = { fixture, departmentId, location, seqNbr }
  const resetting = loggedInAudit(AnnualAuditServices.ResetAudit, told)
  const name = text('auditResetAt', { '^^^': nameOfTask(task) })
  const words = repeatable(name, () => resetAudit(task, whenRefused, whenDone))
  if (await succeeds(words, resetting, whenRefused, { isQuiet: true })) whenDone()
}
