import { callRest, url, type WrapperOptions } from '@/back-end/operation'
import { adaptQuantity, adaptTask, type AuditTask, type PrecountQuantity } from './adapters/audit-task'
import { entries } from './adapters/entries'
import { inAudit, unlessEmpty } from './audit-call'

/**
 * The reply for a scanned tag or precount label. If `code` is NaN, the label belongs to a precount, and `qnty` has
 * its counts.
 */
export interface ScannedLabel {
  code: number
  tasks: AuditTask[]
  /** The counts of the precount. */
  qnty: PrecountQuantity[]
}

export interface TagZone {
  tagId: number | string
  zoneName: string
  zoneLoc: string
  zoneType: string
  zoneCd?: string
}

interface LockOptions extends WrapperOptions {
  /** True takes or extends the lock, false gives it back. */
  lockStatus: boolean
  itemsNotCountedTask: boolean
  deptId?: number | string | null
  type: string
  fixtureType: string
  location?: string | null
  seqNbr?: number
  /** The item, if the task is an item that nobody counted. */
  gtin?: number | string
}

interface TaskLock {
  lockGranted: boolean
  lockOutTimeSecs: number
}

export const taskOperations = {
  /**
   * Loads the audits of the store. The current one is "INITIAL" while precounts run, and "INPROGRESS" on inventory
   * day.
   */
  GetAuditId: ({ user }: WrapperOptions) =>
    unlessEmpty(
      callRest<{ id: string; status: string }[]>({
        user,
        ...inAudit('AuditSchedule'),
        reads: 'audit',
        method: 'GET',
        urlSuffix: url`/auditschedule?country=${user.country}&division=1&store=${user.site}`,
        adapter: entries,
      }),
      [],
    ),

  GetDataFromScanLabel: ({ user, tagId }: WrapperOptions & { tagId: number | string }) =>
    callRest<ScannedLabel>({
      user,
      ...inAudit('RestServices'),
      reads: 'countTask',
      method: 'GET',
      urlSuffix: url`/tasks/scan/${String(tagId).trim()}`,
      headers: { AuditType: 'ANNUAL' },
      adapter: ({ code, tasks, qnty }) => ({
        code: Number(code),
        tasks: entries(tasks).map(adaptTask),
        qnty: entries<object>(qnty).map(adaptQuantity),
      }),
    }),

  GetZones: ({ user, items }: WrapperOptions & { items: readonly (number | string)[] }) =>
    unlessEmpty(
      callRest<TagZone[]>({
        user,
        ...inAudit('RestServices'),
        reads: 'tagzones',
        method: 'PUT',
        urlSuffix: '/tasks/tags/ANNUAL',
        data: { valueList: { items } },
        adapter: entries,
      }),
      [],
    ),

  LockService: ({ user, lockStatus, itemsNotCountedTask, gtin, ...task }: LockOptions) =>
    callRest<TaskLock>({
      user,
      ...inAudit('LockServices'),
      changes: 'taskStatus',
      method: 'PUT',
      urlSuffix: url`/task/lock?lockStatus=${lockStatus}&itemsNotCountedTask=${itemsNotCountedTask}`,
      data: { taskLockStatus: task, gtin },
      adapter: ([lock]) => lock,
    }),
}
