/*
 * Asks the back end which departments and aisles have pending price changes, and whether price
 * changes are permitted for the user. The four summary requests differ in the flags they pass; two
 * shared functions add the user and the work types, call the store, and leave the reply to the
 * adapter. The permission check stands apart and yields a plain boolean.
 */
import { callStore, input, type FieldValue, type WrapperOptions } from '@/back-end/operation'
import { pricing } from '@/back-end/pricing-operation'
import {
  PriceChangesLocationsAdapter,
  type AisleSummary,
  type DepartmentSummary,
} from '../adapters/price-changes-locations-adapter.service'

interface DepartmentsOptions extends WrapperOptions {
  workTypes: readonly string[]
}

interface AislesOptions extends DepartmentsOptions {
  deptNum: string
}

const pending = { getPendingCountsFlag: 'Y', getWorkedCountsFlag: 'N' }
/**
 * Keeps both flags of the plain pending request, so a late request sends pending Y, worked N and
 * late Y.
 */
const pendingLate = { ...pending, getPendingLateCountsFlag: 'Y' }
const lateExceptionPeriod = '3'

/** The requests for where price changes are pending, and whether they are permitted now. */
export const PriceChangesLocationsWebService = {
  getPriceChangesPermittedStatus({ user }: WrapperOptions): Promise<boolean> {
    return callStore({
      ...pricing('checkPriceChangesPermitted'),
      user,
      fields: {
        checkPriceChangesPermitted: {
          input: input(user),
          pricechgPermissionResource: 'PAPERLESS-WINDOW',
          priceChgPermissionState: 'FAILURE-INV',
        },
      },
      reads: 'checkPriceChangesPermittedResponse',
      // Nothing but the exact text 'true' permits price changes. A missing value or 'TRUE' counts
      // as not permitted.
      adapter: ({ pchgPermitted }) => pchgPermitted === 'true',
    })
  },

  getDepartmentsWithExceptions: (options: DepartmentsOptions) =>
    summarizeDepartments(options, { activityStatusFlags: pending, lateExceptionPeriod }),

  getDepartmentsWithLatePriceChanges: (options: DepartmentsOptions) =>
    summarizeDepartments(options, { lateExceptionPeriod, activityStatusFlags: pendingLate }),

  getAislesWithExceptions: (options: AislesOptions) =>
    summarizeAisles(options, { activityStatusFlags: pending }),

  getAislesWithLatePriceChanges: (options: AislesOptions) =>
    summarizeAisles(options, { activityStatusFlags: pendingLate, lateExceptionPeriod }),
}

type Wanted = Record<string, FieldValue>

const summarizeDepartments = ({ user, workTypes }: DepartmentsOptions, wanted: Wanted) =>
  callStore<DepartmentSummary>({
    ...pricing('getDeptExceptionSummary'),
    user,
    qualified: ['workTypeExceptionList'],
    fields: { getDeptExceptionSummary: { input: input(user), ...ofTypes(workTypes), ...wanted } },
    reads: 'getDeptExceptionSummaryResponse',
    adapter: PriceChangesLocationsAdapter.adaptPriceChangesDepartments,
  })

/**
 * The department number comes after the wanted fields, so none of them can replace it.
 */
const summarizeAisles = ({ user, workTypes, deptNum }: AislesOptions, wanted: Wanted) =>
  callStore<AisleSummary>({
    ...pricing('getDeptExceptionSummaryByLocation'),
    user,
    qualified: ['workTypeExceptionList'],
    fields: {
      getDeptExceptionSummaryByLocation: {
        input: input(user),
        ...ofTypes(workTypes),
        ...wanted,
        deptNbr: deptNum,
      },
    },
    reads: 'getDeptExceptionSummaryByLocationResponse',
    adapter: PriceChangesLocationsAdapter.adaptPriceChangesAisles,
  })

/**
 * The outer key must match the name under "qualified" in both summaries. Two types 'A' and 'B'
 * become one list: { workTypeException: ['A', 'B'] }.
 */
const ofTypes = (workTypes: readonly string[]) => ({
  workTypeExceptionList: { workTypeException: workTypes },
})
