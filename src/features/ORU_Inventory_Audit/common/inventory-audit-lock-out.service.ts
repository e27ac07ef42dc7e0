import { $oruLoading } from '@/core/overlays/loading'
import { screens } from '@/core/screens/screens'
import { AnnualAuditServices } from '../services/annualAudit.service'
import { countTask, type CountTaskLocation } from './count-task'
import { loggedInAudit } from './logged-in-audit'

export const $invAuditLockOut = {
  /**
   * Puts a task into hand, unless somebody else has it. Where that cannot be known, the associate may count: the
   * back end takes the counts from whoever holds the task.
   */
  async takeTask(task: CountTaskLocation): Promise<boolean> {
    const isLeft = screens.whetherLeft()
    const wish = $invAuditLockOut.callLockService(task, { lockStatus: true, gtin: task.gtin })
    const lock = await $oruLoading.during(wish, { canCancel: false }).catch(() => undefined)
    if (lock && !lock.lockGranted) return false
    if (isLeft()) {
      // Nobody counts it: others may.
      $invAuditLockOut.callLockService(task, { lockStatus: false }).catch(() => {})
      return false
    }
    countTask.set({ ...task, lock: { lasts: lock && lock.lockOutTimeSecs * 1000 } })
    return true
  },

  /** Keeps a task for the one who counts it: takes its lock, extends it or gives it back. */
  callLockService(task: CountTaskLocation, { lockStatus, gtin }: { lockStatus: boolean; gtin?: number }) {
    const { departmentId, location, fixtureType, seqNbr, type, taskType } = task
    return loggedInAudit(AnnualAuditServices.LockService, {
      lockStatus,
      itemsNotCountedTask: type === 'ITEMMISS',
      deptId: departmentId,
      type: type ?? taskType,
      fixtureType,
      location,
      seqNbr,
      gtin,
    })
  },
}
