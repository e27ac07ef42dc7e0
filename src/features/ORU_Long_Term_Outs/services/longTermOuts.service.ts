import { callStore, input, type WrapperOptions } from '@/back-end/operation'
import { StoreServicesPublic } from '@/back-end/operations/store'
import { LongTermOutsAdapter } from './adapters/longTermOuts-adapter.service'

interface DetailsOptions extends WrapperOptions {
  allDepts: boolean
  /** The departments' numbers, unless all are meant. */
  deptList: readonly string[]
  /** 0 stands for all. */
  maxRecords: number
}

/** What the distribution centre has long been unable to supply. */
export const LongTermOutsServices = {
  /** How many items each department lacks. */
  async getLongTermOutsByDeptSummary({ user }: WrapperOptions & { allDepts: true }) {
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
