/*
 * Turns the steps of a precount into REST calls and shapes their replies, without keeping state
 * between calls. Assignments go through `submitTask`, which wraps the task for its department,
 * while corrections, deletions and the release go straight to `callRest` with `changes` set. Reads
 * name the reply field they need, and adapters turn it into the exported types, passing counts
 * through `withNumbers`. Corrections and deletions both name their precount by fixture type,
 * department, location and an optional sequence number.
 */
import { list } from '@/back-end/adapters/base'
import { callRest, url, type WrapperOptions } from '@/back-end/operation'
import { adaptQuantity, adaptTask, type AuditTask } from './adapters/audit-task'
import { withNumbers } from './adapters/numbers'
import { inAudit, query, read, readList } from './audit-call'
import { submitTask } from './submit-task'

interface AssignOptions extends WrapperOptions {
  deptNbr?: number
  location: string
  locName?: string
  locType: string
  /**
   * Sent in upper case, whatever case the caller uses.
   */
  fixtureType: string
  categoryText: string
  /** The UPC of the newest item. */
  upcNbr: number
  /** "Y": only the items of the list are counted. "N": the whole place is counted. */
  indicator: 'Y' | 'N'
  notes?: string
  /**
   * Not sent if `indicator` is "N": the task then carries an empty item list, even if this has
   * entries.
   */
  data: readonly { upc: number; upcDeptNbr?: number; price?: string }[]
}

/** The number of precounts and of their audits, each in total and completed. */
export interface PrepCounts {
  precountTotal: number
  precountCompleted: number
  auditTotal: number
  auditCompleted: number
}

export interface FixturePrepStatus extends PrepCounts {
  fixtureType: string
}

interface PrepSummary extends PrepCounts {
  fixtureTypeList: FixturePrepStatus[]
}

/** The status of a precount and of its audit: "INITIAL", "MISMATCH", "DELETED", "COMPLETED" or "NA". */
export interface PrecountTaskStatus {
  precountStatus: string
  auditStatus: string
  task: Partial<AuditTask>
}

/** The fields that identify a precount. */
interface PrecountOptions extends WrapperOptions {
  fixtureType: string
  deptNbr: number
  location: string
  /**
   * `deletePrecount` treats 0 like a missing number, while `CompleteTask` passes the number on as
   * it is.
   */
  seqNbr?: number
}

interface CompleteOptions extends PrecountOptions {
  taskType: string
  data: readonly CorrectedCount[]
}

export interface CorrectedCount {
  gtin: number
  /**
   * Sent as text with two decimals, both as the financial and as the inventory count: 3 becomes
   * "3.00" in each. It must be a real number, since `toFixed` doesn't exist on text.
   */
  count: number
  /**
   * Passed on unchanged as `itemUnitRetailAmt`, so the caller has to format it.
   */
  price?: string
  upcDeptNbr?: number
  autoAdded?: 'Y' | 'N'
}

/** A label that can be printed again. */
export interface ReprintTask {
  fixtureType: string
  departmentId: number
  /**
   * Missing instead of 0, because `adaptReprint` drops a zero.
   */
  seqNbr?: number
  barcode: string
  /** The associate who counted. */
  userId?: string
  /** The items of the precount, if it has a list. */
  upcList?: number[]
}

/** Operations before inventory day: assigning, following, correcting and finally releasing precounts. */
export const prepOperations = {
  // Nothing is counted yet, so the task starts as "INITIAL" and each listed item goes out with
  // quantity 0. With indicator "Y" and two items, `itemCounts` has two entries, both with
  // `autoAdded` "Y"; with "N" it is empty. `ignoreDefaultHeaders` isn't part of the task:
  // `submitTask` hands it on to `callRest`.
  AssignPrecount: ({ user, deptNbr, indicator, data, ...precount }: AssignOptions) =>
    submitTask(user, deptNbr, {
      ignoreDefaultHeaders: true,
      task: {
        itemIndicator: indicator,
        location: precount.location,
        locationName: precount.locName,
        locationType: precount.locType,
        fixtureType: precount.fixtureType.toUpperCase(),
        taskName: 'COUNT',
        taskType: 'COUNT',
        taskStatus: 'INITIAL',
        notes: precount.notes,
        modCategoryText: precount.categoryText,
        upc: precount.upcNbr,
        itemCounts:
          indicator === 'N'
            ? []
            : data.map(({ upc, upcDeptNbr, price }) => ({
                upc,
                upcDeptNbr,
                quantity: 0,
                itemUnitRetailAmt: price,
                autoAdded: indicator,
              })),
      },
    }),

  GetInventoryPrepStatus: ({ user }: WrapperOptions) =>
    read<PrepSummary>({
      user,
      ...inAudit('AuditStatusServices'),
      reads: 'inventoryPrepStatusSummary',
      method: 'GET',
      urlSuffix: '/inventorystatus/precount',
      // The same four counts occur on two levels, in the summary itself and in each entry of
      // `fixtureTypeList`, so `withCounts` runs on both.
      adapter: (summary) => ({
        ...withCounts<PrepCounts>(summary),
        fixtureTypeList: list<object>(summary.fixtureTypeList).map(withCounts<FixturePrepStatus>),
      }),
    }),

  /** Loads the precounts of a fixture type. */
  GetPrepInfo: ({ user, fixtureType }: WrapperOptions & { fixtureType: string }) =>
    read<PrecountTaskStatus[]>({
      user,
      ...inAudit('AuditStatusServices'),
      reads: 'inventoryPrepStatusDetail',
      method: 'GET',
      urlSuffix: url`/inventorystatus/precount/${fixtureType}`,
      // Only the nested task needs adapting. It is split off first, so that the two statuses pass
      // through unchanged.
      adapter: ({ precountTaskList }) =>
        list<PrecountTaskStatus>(precountTaskList).map(({ task, ...status }) => ({
          ...status,
          task: adaptTask(task),
        })),
    }),

  /** Loads the counts under a precount's label. */
  GetInventoryPrep: ({ user, barcodeId }: WrapperOptions & { barcodeId: string }) =>
    readList(user, 'RestServices', url`/quantities/${barcodeId}`, { AuditType: 'ANNUAL' })(
      'quantities',
      adaptQuantity,
    ),

  /** Ends all precounts and their audits. Inventory day then begins. */
  completePrecounts: ({ user }: WrapperOptions) =>
    callRest({
      user,
      ...inAudit('RestServices'),
      changes: true,
      method: 'PUT',
      urlSuffix: '/precount/release',
    }),

  /** Corrects the counts of a precount. */
  CompleteTask: ({ user, taskType, fixtureType, deptNbr, location, seqNbr, data }: CompleteOptions) =>
    callRest({
      user,
      ...inAudit('RestServices'),
      changes: true,
      method: 'POST',
      urlSuffix: url`/tasks/completed/task/${taskType.toUpperCase()}/${fixtureType.toUpperCase()}/quantity`,
      data: {
        quantitysubmition: {
          eventType: 'ANNUAL',
          task: { seqNbr, departmentId: deptNbr, location },
          entries: data.map(({ gtin, count, price, upcDeptNbr, autoAdded }) => ({
            gtin,
            taskType,
            department: deptNbr,
            location,
            financialCount: count.toFixed(2),
            inventoryCount: count.toFixed(2),
            upcDeptNbr,
            itemUnitRetailAmt: price,
            autoAdded,
            recordType: 'COUNT',
            inventoryStatus: 'AVAILABLE',
            fixtureType: fixtureType.toUpperCase(),
          })),
        },
      },
    }),

  // The fixture type goes into the path as given, without a change of case, and the rest into the
  // query. A sequence or department number of 0 becomes undefined there, just like one that wasn't
  // given.
  deletePrecount: ({ user, fixtureType, location, seqNbr, deptNbr }: PrecountOptions) =>
    callRest({
      user,
      ...inAudit('RestServices'),
      changes: true,
      method: 'PUT',
      urlSuffix:
        url`/precount/taskdelete/${fixtureType}` +
        query({ location, seqNbr: seqNbr || undefined, dept: deptNbr || undefined }),
    }),

  /** Loads the labels of a place. */
  GetReprints: ({ user, location }: WrapperOptions & { location: string }) =>
    readList(user, 'RestServices', url`/precount/reprintTasks/${location}`)('reprintList', adaptReprint),
}

/**
 * Names the four fields of `PrepCounts` once for both levels of the summary. As a constant
 * declared below `prepOperations`, it may only be used inside functions that run later, as the
 * adapter does; using it while the module loads would throw.
 */
const withCounts = <T extends PrepCounts>(sent: object) =>
  withNumbers<T>('precountTotal', 'precountCompleted', 'auditTotal', 'auditCompleted')(sent)

/**
 * Flattens a reprint entry into a label in three steps: `adaptTask` first, then the numbers, then
 * the choice among alternative field names.
 */
function adaptReprint(sent: object): ReprintTask {
  const task = adaptTask<any>(sent)
  // The sequence number may come under two names, and `seqNumber` wins over `seqNbr`. It is copied
  // to `seqNbr` before the conversion, so that `withNumbers` has to know one name only. The
  // fixture type falls back to empty text if it is undefined.
  const {
    fixtureType = '',
    departmentId,
    seqNbr,
    ...label
  } = withNumbers<any>('departmentId', 'seqNbr')({ ...task, seqNbr: task.seqNumber ?? task.seqNbr })
  // The barcode is the first of three fields that isn't null or undefined; an empty text in an
  // earlier field would still win. A sequence number of 0 becomes undefined. The UPCs may arrive
  // as text, so ["17", 23] becomes [17, 23], while a missing list stays missing.
  return {
    fixtureType,
    departmentId,
    seqNbr: seqNbr || undefined,
    barcode: label.barCode ?? label.locBarCodeId ?? label.barcodeId,
    userId: label.userId,
    upcList: label.upcList && list<number | string>(label.upcList).map(Number),
  }
}
