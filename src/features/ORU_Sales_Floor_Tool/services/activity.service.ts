/*
 * Builds the requests for reading, recording, resetting and completing inventory counts and hands
 * them to callStore. Reading requests take their common settings from counts and pass the reply
 * through ActivityAdapter, while requests that alter data set changes instead. Nothing is
 * remembered between calls. The helpers at the end are constants, which works because the methods
 * use them only when called, after the module has been evaluated.
 */
import { callStore, datatypes, differs, filled, input, type WrapperOptions } from '@/back-end/operation'
import { StoreServicesPublic } from '@/back-end/operations/store'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { ActivityAdapter, type CountExceptionResult } from './adapters/activity-adapter.service'

type DeptOptions = WrapperOptions & { deptNbr: string }

interface DeptsOptions extends WrapperOptions {
  allDepts: boolean
  /** Ignored if `allDepts` is set. */
  depts?: readonly string[]
}

interface RecountOptions extends WrapperOptions {
  /**
   * Either number can name the item. Both are optional, so the types don't catch a request with
   * neither.
   */
  itemNbr?: string
  upc?: string | number
  /**
   * The two sides are reset independently. A side set to false keeps its count.
   */
  resetSalesFloor: boolean
  resetBackroom: boolean
}

export interface CountExceptionRequest extends WrapperOptions {
  itemNbr?: string
  upc?: string | number
  /** Zero is a valid count. Anything that is not a number is not sent. */
  salesFloorQty?: ShownQuantity
  /**
   * Leaving this out differs from sending 0, which records an empty backroom.
   */
  backroomQty?: ShownQuantity
  /** Only opens a sales-floor count for the item, to be finished later. */
  createOnlySFCountRecord?: boolean
  applicationName?: string
  /** The rule by which the back end may approve the count at once. A personal device always sends it. */
  configName?: typeof AUTO_APPROVE
}

/**
 * The type of configName is derived from this constant, so no other rule name compiles.
 */
export const AUTO_APPROVE = 'COUNT_AUTOAPPROVE'

/** The usage log records the request under this name. */
const recount = {
  ResetCountInfoForItem({ user, itemNbr, upc, ...sides }: RecountOptions) {
    return callStore({
      user,
      path: '/mobility/recountItem',
      account: 'inventory',
      service: 'recountItem',
      action: action('recountItem', 'recountItem'),
      fields: {
        recountItem: {
          input: input(user),
          item: filled({ itemNbr, upcNbr: upc }),
          recountBackRoom: sides.resetBackroom,
          recountSalesFloor: sides.resetSalesFloor,
        },
      },
      changes: true,
    })
  },
}

/**
 * The services for a department's counts. Personal devices send the count itself to the gateway. All other requests
 * go to the store's server.
 */
export const ActivityServices = {
  async GetActivityDeptList({ user, ...wanted }: DeptsOptions) {
    // The department names are needed to describe the counts: with them, department 13 reads '13
    // Paper Goods'. If they fail to load, the counts are not requested.
    const departments = await StoreServicesPublic.GetStoreDept({ user })
    return callStore({
      ...counts('getDeptCountSummary'),
      user,
      fields: { getDeptCountSummary: { input: input(user), ...departmentsOf(wanted) } },
      adapter: (reply) => ActivityAdapter.adaptGetActivityDeptList(reply, departments),
    })
  },

  // includeBinList is text, not a boolean, and a missing or empty value is sent as 'false'. It is
  // taken out of the options so that wanted holds just the department choice. This request also
  // carries the user's data as coreInput, where the others use input.
  GetActivityItemList({ user, includeBinList, ...wanted }: DeptsOptions & { includeBinList?: string }) {
    return callStore({
      ...counts('getDeptCountDetails'),
      user,
      fields: {
        getDeptCountDetails: {
          coreInput: input(user),
          ...departmentsOf(wanted),
          returnBinList: includeBinList || 'false',
        },
      },
      adapter: ActivityAdapter.adaptGetActivityItemList,
    })
  },

  GetActivityBinList({ user, deptNbr }: DeptOptions) {
    return callStore({
      ...counts('deptBinsToAuditForCounts'),
      user,
      fields: { deptBinsToAuditForCounts: { input: input(user), deptNbr } },
      adapter: ActivityAdapter.adaptGetActivityBinList,
    })
  },

  // Completing and reopening share one path. The operation name picks the action and the request
  // element, here completeCountsByDeptRequest.
  CompleteDeptCounts: (options: DeptOptions) => markCompleted('completeCountsByDept', options),

  UndoCompleteDeptCounts: (options: DeptOptions) => markCompleted('undoCompleteCountsByDept', options),

  ResetCountForItem: recount.ResetCountInfoForItem,

  // The request is described once for both routes, and differs marks the one field that depends on
  // the route: the store's server gets the caller's configName, if any, and the gateway gets
  // AUTO_APPROVE regardless. An empty applicationName becomes undefined. The reply matters to
  // callers, as it tells whether the count was approved at once.
  WorkCountException({ user, itemNbr, upc, configName, ...count }: CountExceptionRequest) {
    return callStore<CountExceptionResult>({
      user,
      path: '/mobility/workCountException',
      account: 'inventory',
      service: 'workCountException',
      action: action('workCountException', 'workCountException'),
      gateway: '/workCountException',
      fields: {
        workCountException: {
          input: input(user),
          item: filled({ itemNbr, upcNbr: upc }),
          salesFloorQty: quantityOf(count.salesFloorQty),
          backroomQty: quantityOf(count.backroomQty),
          createOnlySFCountRecord: count.createOnlySFCountRecord,
          applicationName: count.applicationName || undefined,
          configName: differs({ soap: configName, gateway: AUTO_APPROVE }),
        },
      },
      changes: 'workCountExceptionResponse',
    })
  },

  /** Opens counts for a department that has none. */
  AddDeptsToCountOnDemand({ user, depts }: WrapperOptions & { depts: string }) {
    return callStore({
      user,
      path: '/storemgmttools/oruExceptionsOnDemand',
      account: 'storeManagement',
      service: 'OruExceptionsOnDemand',
      action: datatypes('OruExceptionsOnDemand'),
      qualified: ['OruExceptionsOnDemandInput', 'modularDepartment'],
      fields: {
        oruExceptionsOnDemandRequest: {
          input: input(user),
          OruExceptionsOnDemandInput: { modularDepartment: { number: depts }, exceptionType: 'count' },
        },
      },
      changes: true,
    })
  },
}

/**
 * For getDeptCountSummary this gives the path /mobility/getDeptCountSummary and reads the reply
 * from getDeptCountSummaryResponse. The element in fields must be spelled like the service by each
 * caller.
 */
const counts = (service: string) =>
  ({ path: `/mobility/${service}`, account: 'inventory', service, reads: `${service}Response` }) as const

/**
 * Service and operation are mostly the same word. They differ in markCompleted, where one service
 * offers two operations.
 */
const action = (service: string, operation: string) =>
  `/StoreSystems/StoreServices/wsdl/${service}/1.0/soap11/${service}/${operation}`

/**
 * With allDepts set, the list is left undefined even if depts is given. Without either, an empty
 * list is passed on.
 */
const departmentsOf = ({ allDepts, depts = [] }: Omit<DeptsOptions, 'user'>) => ({
  allDepts,
  deptNbrList: allDepts ? undefined : { deptNbr: depts },
})

/** The requests for completing and reopening differ only in the name of their element. */
const markCompleted = (operation: string, { user, deptNbr }: DeptOptions) =>
  callStore({
    user,
    path: '/mobility/completeCountsByDept',
    account: 'inventory',
    service: 'CompleteCountsByDept',
    action: action('CompleteCountsByDept', operation),
    fields: { [`${operation}Request`]: { input: input(user), dept: { deptNbr } } },
    changes: true,
  })
