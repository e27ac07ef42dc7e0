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

/** Tasks that were left just now. */
let givingBack: Promise<unknown> | undefined

export const $invAuditLockOut = {
  /**
   * Puts a task into hand, unless somebody else has it. Where that cannot be known, the associate may count: the
   * back end takes the counts from whoever holds the task.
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

  /** For a task that was taken, and is not counted after all: others may. */
  putBack(task: CountTaskLocation) {
    $oruLoading.quietly($invAuditLockOut.callLockService(task, { lockStatus: false })).catch(() => {})
  },

  /** Keeps a task for the one who counts it: takes its lock, extends it or gives it back. */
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

  /** The next screen waits until this was given back. */
  giveBack(giving: Promise<unknown>) {
    const all = Promise.allSettled([givingBack, giving])
    givingBack = all
    void all.then(() => givingBack === all && (givingBack = undefined))
    return all
  },

  /** What is left to do, and who has it, is known once that was given back which was left just now. */
  whenGivenBack() {
    // By then, the former screen has ended.
    const given = Promise.resolve().then(() => givingBack)
    return $oruLoading.during(given, { canCancel: false })
  },

  /** Asks on each visit for what is left to do. */
  askOnVisit: (screen: Screen, ask: () => unknown) =>
    screen.onEntered(() => void $invAuditLockOut.whenGivenBack().then(ask)),
}
