import { $oruLoading } from '@/core/overlays/loading'
import { text } from '@/core/text'
import { isStillTrue } from '@/kit/still-true'
import { nameOfTask, type CountTaskLocation } from '../../../common/count-task'
import { isStillToDo } from '../../../common/hand-in'
import { $invAuditLockOut } from '../../../common/inventory-audit-lock-out.service'
import { refuseInPopup } from '../../../common/refuse'

/**
 * Tells, before its counts are handed in, whether a task is still this associate's. Its lock ends while the device
 * sleeps, and may never have been granted: then a colleague may have counted the same, and that count would be lost.
 */
export function useStillHeld(task: CountTaskLocation) {
  const takenAt = Date.now()
  /** The associate has read that the task is done, and may hand in their counts all the same. */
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
      read: () => isStillToDo(task),
      whenNew() {
        isTold = true
        return text('taskIsDone', { '^^^': nameOfTask(task) })
      },
      whenFailed: 'errLoading',
    })
  }
}
