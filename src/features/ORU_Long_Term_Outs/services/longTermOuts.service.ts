/*
 * Requests the long-term outs from the back end, first as counts by department, then as items of
 * chosen departments. Each reply goes through `LongTermOutsAdapter` before the caller gets it.
 * Only the summary needs a second source, the store's department list, for its descriptions.
 */
import { callStore, input, type WrapperOptions } from '@/back-end/operation'
import { StoreServicesPublic } from '@/back-end/operations/store'
import { LongTermOutsAdapter } from './adapters/longTermOuts-adapter.service'

interface DetailsOptions extends WrapperOptions {
  allDepts: boolean
  /** Department numbers. Empty if all departments are wanted. */
  deptList: readonly string[]
  /** 0 means no limit. */
  maxRecords: number
}

/** Items that the distribution centre can't supply for a long time. */
export const LongTermOutsServices = {
  /** The number of such items in each department. */
  async getLongTermOutsByDeptSummary({ user }: WrapperOptions & { allDepts: true }) {
    // Loaded first because the adapter needs the names when the reply arrives. If this fails, the
    // summary isn't requested.
    const known = await StoreServicesPublic.GetStoreDept({ user })
    return callStore({
      user,
      path: '/mobility/getLongTermOutsByDeptSummary',
      account: 'inventory',
      service: 'getLongTermOutsByDeptSummary',
      gateway: '/getLongTermOutsByDeptSummary',
      qualified: 'all',
      fields: { getLongTermOutsByDeptSummary: { input: input(user) } },
      reads: 'getLongTermOutsByDeptSummaryResponse',
      adapter: (reply) => LongTermOutsAdapter.adaptGetLongTermOutsByDeptSummary(reply, known),
    })
  },

  // `allDepts` wins over `deptList`: with true and ['5'], no department list is sent. With false
  // and ['5', '12'], `deptNbrList` is { deptNbr: ['5', '12'] }.
  getLongTermOutsByDeptDetails: ({ user, allDepts, deptList, maxRecords }: DetailsOptions) =>
    callStore({
      user,
      path: '/mobility/getLongTermOutsDetails',
      account: 'inventory',
      service: 'getLongTermOutsDetails',
      gateway: '/getLongTermOutsDetails',
      qualified: 'all',
      fields: {
        getLongTermOutsDetails: {
          input: input(user),
          allDepts,
          deptNbrList: allDepts || !deptList.length ? undefined : { deptNbr: deptList },
          maxRecords,
        },
      },
      reads: 'getLongTermOutsDetailsResponse',
      adapter: LongTermOutsAdapter.adaptGetLongTermOutsByDeptDetails,
    }),
}
