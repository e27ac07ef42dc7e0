import { $oruLoading } from '@/core/overlays/loading'
import { text } from '@/core/text'
import { isStillTrue } from '@/kit/still-true'
import { nameOfTask, type CountTaskLocation } from '../../../common/count-task'
import { isStillToDo } from '../../../common/hand-in'
import { $invAuditLockOut } from '../../../common/inventory-audit-lock-out.service'
import { refuseInPopup } from '../../../common/refuse'

/**
 * Checks, before the counts are submitted, that the task still belongs to this associate. The lock ends while the
 * device sleeps, and may never have been granted. A colleague may then have counted the same place, and their count
 * would be lost. `isToDo` tells whether the task is still open.
 */
export function useStillHeld(task: CountTaskLocation, isToDo = () => isStillToDo(task)) {
  const takenAt = Date.now()
  /** The associate was told that a colleague has finished the task. They may submit their counts anyway. */
  let isTold = false

  return async (): Promise<boolean> => {
    if (isTold || !task.lock || Date.now() - takenAt < (task.lock.lasts ?? 0)) return true
    const taking = $invAuditLockOut.callLockService(task, { lockStatus: true, gtin: task.gtin })
    const lock = await $oruLoading.during(taking, { canCancel: false }).catch(() => undefined)
    if (lock && !lock.lockGranted) {
      void refuseInPopup('lockedByColleague')
      return false
    }
    return isStillTrue<boolean>({
      shown: true,
      read: isToDo,
      whenNew() {
        isTold = true
        return text('taskIsDone', { '^^^': nameOfTask(task) })
      },
      whenFailed: 'errLoading',
    })
  }
}
