import { list } from '@/back-end/adapters/base'
import { callRest, url, type WrapperOptions } from '@/back-end/operation'
import { adaptTask, known } from './adapters/audit-task'
import { inAudit, query, read, readList } from './audit-call'
import { submitTask } from './submit-task'

interface SummaryOptions extends WrapperOptions {
  taskType?: 'COUNT' | 'AUDIT'
}

/** The number of open tasks of one type, in total and by fixture type. */
interface TaskSummary {
  totalCount: number
  counts: { name: string; count: number }[]
}

interface TaskOptions extends WrapperOptions {
  fixtureType: string
  taskType: string
}

interface ItemsOptions extends WrapperOptions {
  view: string
  fixtureType: string
  deptNbr: number | string
  location: string
  seqNbr?: number
}

interface CountOptions extends WrapperOptions {
  deptNbr: number
  location: string
  locName?: string | null
  locType?: string
  fixtureType: string
  taskName: string
  taskType: string
  indicator: string
  seqNbr?: number
  notes?: string
  /** The UPC of the first item. */
  upc?: number
  data: readonly ItemCount[]
}

export interface ItemCount {
  upc: number
  upcDeptNbr: number
  quantity: number
  /** The price with two decimals. */
  price: string
  autoAdded: 'Y' | 'N'
}

interface ResetOptions extends WrapperOptions {
  fixture: string
  departmentId?: number | string | null
  location?: string | null
  seqNbr?: number
}

/** Lists and submits the counts of places, before inventory day and on it. */
export const precountOperations = {
  GetPreCountSummary: ({ user, taskType }: SummaryOptions) =>
    read({
      user,
      ...inAudit('RestServices'),
      reads: 'precountDetails',
      method: 'GET',
      urlSuffix: '/precount/precountSummary' + query({ taskType }),
      adapter: ({ precountSummary, auditSummary }) => ({
        COUNT: taskSummary(precountSummary),
        AUDIT: taskSummary(auditSummary),
      }),
    }),

  GetPreCountLocations: ({ user, fixtureType, taskType }: TaskOptions) =>
    readList(user, 'RestServices', url`/precount/${fixtureType}/${taskType}`)('task', adaptTask),

  /** Loads the items of a precount that has a list. */
  GetPreCountItems: ({ user, view, fixtureType, deptNbr, location, seqNbr }: ItemsOptions) =>
    readList(
      user,
      'RestServices',
      url`/precount/${fixtureType}/${view}/${deptNbr}/${location}` + query({ seqNbr }),
    )('quantities', known<{ gtin: number }>),

  /** Submits the counts of a place, and closes its task. */
  submitCounts: ({ user, deptNbr, data, seqNbr, ...task }: CountOptions) =>
    submitTask(user, deptNbr, {
      task: {
        legacyLocation: false,
        itemIndicator: task.indicator,
        location: task.location,
        locationName: task.locName,
        locationType: task.locType,
        fixtureType: task.fixtureType.toUpperCase(),
        taskName: task.taskName.toUpperCase(),
        taskType: task.taskType.toUpperCase(),
        taskStatus: 'COMPLETED',
        upc: task.upc,
        notes: task.notes,
        itemCounts: data.map((item) => itemCount(item, task.taskType)),
        seqNumber: seqNbr,
      },
    }),

  /** Takes an audit back, so that it can be counted again. */
  ResetAudit: ({ user, fixture, departmentId, location, seqNbr }: ResetOptions) =>
    callRest({
      user,
      ...inAudit('RestServices'),
      changes: true,
      method: 'POST',
      urlSuffix: url`/tasks/taskreset/ANNUAL/AUDIT/${fixture}`,
      data: { task: { departmentId, location, seqNbr: seqNbr ?? null } },
    }),
}

/** The back end may omit the numbers if there are no open tasks. */
const taskSummary = (sent: any): TaskSummary => ({
  totalCount: Number(sent?.totalCount ?? 0),
  counts: list(sent?.counts),
})

const itemCount = ({ price, autoAdded, ...counted }: ItemCount, taskType: string) => ({
  ...counted,
  itemUnitRetailAmt: price,
  autoAdded: taskType.toUpperCase() === 'RECOUNT' ? autoAdded : undefined,
})
