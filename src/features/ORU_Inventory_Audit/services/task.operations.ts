import { list } from '@/back-end/adapters/base'
import { callRest, url, type WrapperOptions } from '@/back-end/operation'
import type { Audit } from '@/back-end/operations/annual-audit'
import { adaptQuantity, adaptTask, known, type AuditTask, type PrecountQuantity } from './adapters/audit-task'
import { inAudit, read, readList } from './audit-call'

/**
 * The reply for a scanned tag or precount label. Without a code, the label belongs to a precount, and `qnty` has its
 * counts.
 */
export interface ScannedLabel {
  code?: number | string
  tasks: AuditTask[]
  /** The counts of the precount. */
  qnty: PrecountQuantity[]
}

export interface TagZone {
  tagId: number | string
  zoneName?: string
  zoneLoc?: string
  zoneType?: string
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
    readList(
      user,
      'AuditSchedule',
      url`/auditschedule?country=${user.country}&division=1&store=${user.site}`,
    )('audit', known<Audit>),

  GetDataFromScanLabel: ({ user, tagId }: WrapperOptions & { tagId: number | string }) =>
    read<ScannedLabel>({
      user,
      ...inAudit('RestServices'),
      reads: 'countTask',
      method: 'GET',
      urlSuffix: url`/tasks/scan/${String(tagId).trim()}`,
      headers: { AuditType: 'ANNUAL' },
      adapter: ({ code, tasks, qnty }) => ({
        code,
        tasks: list<object>(tasks).map((task) => adaptTask(task)),
        qnty: list<object>(qnty).map(adaptQuantity),
      }),
    }),

  GetZones: ({ user, items }: WrapperOptions & { items: readonly (number | string)[] }) =>
    read({
      user,
      ...inAudit('RestServices'),
      reads: 'tagzones',
      method: 'PUT',
      urlSuffix: '/tasks/tags/ANNUAL',
      data: { valueList: { items } },
      adapter: (sent) => list<object>(sent).map(known<TagZone>),
    }),

  LockService: ({ user, lockStatus, itemsNotCountedTask, gtin, ...task }: LockOptions) =>
    callRest<TaskLock | undefined>({
      user,
      ...inAudit('LockServices'),
      changes: 'taskStatus',
      method: 'PUT',
      urlSuffix: url`/task/lock?lockStatus=${lockStatus}&itemsNotCountedTask=${itemsNotCountedTask}`,
      data: { taskLockStatus: task, gtin },
      adapter(sent) {
        const [lock] = list<any>(sent)
        return (
          lock && {
            lockGranted: String(lock.lockGranted) === 'true',
            lockOutTimeSecs: Number(lock.lockOutTimeSecs) || 0,
          }
        )
      },
    }),
}
