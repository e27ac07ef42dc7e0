import { callRest, url, type WrapperOptions } from '@/back-end/operation'
import { adaptTask, known, type MissedItem } from './adapters/audit-task'
import { inAudit, readList } from './audit-call'

/** The open tasks of a department. */
export interface DepartmentWork {
  deptId: number | string
  /** The department's number in the inventory, if it differs from `deptId`. */
  invEventDeptId?: number | string
  locationCount?: number
  locationType?: string
}

interface TasksOptions extends WrapperOptions {
  taskType: string
  deptNbr?: number | string
}

interface DepartmentOptions extends WrapperOptions {
  deptNbr: number | string
}

interface MissedOptions extends WrapperOptions {
  gtin: number
  quantity: number
  /** The nearest tag, or null if there is none. */
  tag: string | null
  departmentId: string
  fixtureType: string
}

/** What the store does on inventory day, after the counting service has counted. */
export const inventoryDayOperations = {
  /** Loads the departments that have tasks of this type, or the tasks of one department. */
  async GetLocationCount({ user, taskType, deptNbr }: TasksOptions) {
    const path = url`/tasks/ANNUAL/${taskType}/${deptNbr || 'departments'}`
    const ask = readList(user, 'RestServices', path)
    return deptNbr
      ? { departments: [], tasks: await ask('task', adaptTask) }
      : { departments: await ask('departmentssummary', known<DepartmentWork>), tasks: [] }
  },

  GetLocationRecount: ({ user, deptNbr }: DepartmentOptions) =>
    readList(user, 'RestServices', url`/tasks/ANNUAL/RECOUNT/${deptNbr}`)('task', adaptTask),

  GetDepartmentItemsMissed: ({ user }: WrapperOptions) =>
    readList(
      user,
      'ItemTaskServices',
      '/itemtask/MISSEDITEM/departments',
    )('departmentssummary', known<DepartmentWork>),

  /** Loads the items of a department that nobody counted. */
  GetLocationItemsMissed: ({ user, deptNbr }: DepartmentOptions) =>
    readList(
      user,
      'ItemTaskServices',
      url`/itemtask/${deptNbr}/MISSEDITEM`,
    )('itemTask', adaptTask<MissedItem>),

  ItemMissedRecounted({ user, gtin, quantity, tag, departmentId, fixtureType }: MissedOptions) {
    const service = inAudit('ItemTaskServices')
    const counts = { inventoryCount: quantity, financialCount: quantity }
    const task = { auditId: service.auditId, gtin, ...counts, departmentId, fixtureType, location: tag }
    return callRest({
      user,
      ...service,
      changes: true,
      method: 'PUT',
      urlSuffix: '/itemtask',
      data: { itemTask: [{ ...task, status: 'COMPLETED', type: 'MISSEDITEM' }] },
    })
  },
}
