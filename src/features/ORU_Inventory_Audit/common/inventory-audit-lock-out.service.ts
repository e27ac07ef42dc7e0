import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { AnnualAuditServices } from '../services/annualAudit.service'
import { countTask, type CountTaskLocation } from './count-task'
import { loggedInAudit } from './logged-in-audit'

interface LockWish {
  lockStatus: boolean
  gtin?: number
}

/** Pending while tasks that the associate has just left are being given back. */
let givingBack: Promise<unknown> | undefined

export const $invAuditLockOut = {
  /**
   * Locks a task for the associate, unless a colleague has it. If the lock service doesn't answer, the associate may
   * count anyway. The back end refuses their counts if a colleague holds the task.
   */
  async takeTask(task: CountTaskLocation): Promise<boolean> {
    $kvToastr.forgetFailures()
    const isLeft = screens.whetherLeft()
    const wish = $invAuditLockOut.callLockService(task, { lockStatus: true, gtin: task.gtin })
    const lock = await $oruLoading.during(wish, { canCancel: false }).catch(() => undefined)
    if (lock && !lock.lockGranted) return false
    if (isLeft()) {
      $invAuditLockOut.putBack(task)
      return false
    }
    countTask.set({ ...task, lock: { lasts: lock && lock.lockOutTimeSecs * 1000 } })
    return true
  },

  /** Gives back a task that was locked, but will not be counted. Colleagues can then take it. */
  putBack(task: CountTaskLocation) {
    $oruLoading.quietly($invAuditLockOut.callLockService(task, { lockStatus: false })).catch(() => {})
  },

  /** Takes the lock of a task, extends it or gives it back. */
  callLockService(task: CountTaskLocation, { lockStatus, gtin }: LockWish) {
    const { departmentId, location, fixtureType, seqNbr, type, taskType } = task
    const lock = {
      lockStatus,
      itemsNotCountedTask: type === 'ITEMMISS',
      deptId: departmentId,
      type: type ?? taskType,
      fixtureType,
      location,
      seqNbr,
      gtin,
    }
    return loggedInAudit(AnnualAuditServices.LockService, lock)
  },

  /** Remembers that a task is being given back. The next screen waits for this. */
  giveBack(giving: Promise<unknown>) {
    const all = Promise.allSettled([givingBack, giving])
    givingBack = all
    void all.then(() => givingBack === all && (givingBack = undefined))
    return all
  },

  /** Waits until the tasks that were just left are given back. Before that, a list would still show them as taken. */
  whenGivenBack() {
    // The previous screen ends in the same tick, and only then starts to give back its task.
    const given = Promise.resolve().then(() => givingBack)
    return $oruLoading.during(given, { canCancel: false })
  },

  /** Loads the open tasks each time the associate enters the screen. */
  askOnVisit: (screen: Screen, ask: () => unknown) =>
    screen.onEntered(() => void $invAuditLockOut.whenGivenBack().then(ask)),
}
