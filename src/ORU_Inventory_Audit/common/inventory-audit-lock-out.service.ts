import { AnnualAuditServices } from '../services/annualAudit.service'
import type { CountTaskLocation } from './count-task'
import { logged } from './logged'

interface LockWish {
  /** False gives the lock back. */
  lockStatus: boolean
  /** Of an item that nobody counted. */
  itemsNotCountedTask?: boolean
  gtin?: number
}

export const $invAuditLockOut = {
  /** Keeps a task for the one who counts it: takes its lock, extends it or gives it back. */
  callLockService(task: CountTaskLocation, { lockStatus, itemsNotCountedTask = false, gtin }: LockWish) {
    const { departmentId, location, fixtureType, seqNbr, type, taskType } = task
    return logged(AnnualAuditServices.LockService, {
      lockStatus,
      itemsNotCountedTask,
      deptId: departmentId,
      type: type ?? taskType,
      fixtureType,
      location,
      seqNbr,
      gtin,
    })
  },
}
