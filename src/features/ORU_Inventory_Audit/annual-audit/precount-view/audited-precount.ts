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

/** An audit that differs from its precount, and the label for the settled counts. */
export interface AuditedPrecount {
  mismatch: PrecountMismatch
  barcode: Barcode
}

/**
 * Compares an audit with its precount. Resolves to undefined if there is nothing to settle: both agree, or the
 * comparison failed and the audit was taken back.
 */
export async function mismatchOf(task: CountTaskLocation): Promise<PrecountMismatch | undefined> {
  const isLeft = screens.whetherLeft()
  try {
    // The associate can't cancel the comparison, because the audit would be lost.
    const comparison = $invAuditGetMismatch.getPrecountMismatch(task)
    const mismatch = await $oruLoading.during(comparison, { canCancel: false })
    if (mismatch.items.length) return mismatch
    $kvToastr.success(text('noCountMismatches'), 5000)
  } catch (failure) {
    // Cancelling the search for an unknown item has cancelled this request too. The comparison runs again, unless
    // another associate has taken over.
    if (wasCancelled(failure)) {
      await beforeAnotherTry()
      return isLeft() ? undefined : mismatchOf(task)
    }
    await new Promise((goOn) => report(failure, () => refuseInPopup('errGetMismatch').then(goOn)))
    const explain = () => $kvToastr.error(text('errTaskResetFailed'), 3000)
    await resetAudit(task, explain, () => $kvToastr.success(text('taskResetSuccess'), 3000))
  }
}

/** Takes back an audit that the associate left before settling it. An audit that agrees with its precount stands. */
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

async function resetAudit(task: CountTaskLocation, whenRefused: () => void, whenDone: () => void) {
  const { fixtureType: fixture, departmentId, location, seqNbr } = task
  const told = { fixture, departmentId, location, seqNbr }
  const reset = () => loggedInAudit(AnnualAuditServices.ResetAudit, told)
  const name = text('auditResetAt', { '^^^': nameOfTask(task) })
  const words = repeatable(name, () => resetAudit(task, whenRefused, whenDone))
  if (await succeeds(words, reset, whenRefused, { isQuiet: true })) whenDone()
}
