/*
 * Builds the requests for lists of picks and for picking a whole pallet, and passes the replies
 * through `PickingAdapter`. The summaries by department and the pallets in a club need the store's
 * departments first, since those replies are completed with department names. Stores and clubs use
 * different operations for their bins.
 */
import {
  callStore,
  departments,
  input,
  type WantedDepartments,
  type WrapperOptions,
} from '@/back-end/operation'
import { StoreServicesPublic } from '@/back-end/operations/store'
import type { Banner } from '@/core/app-scope'
import { PickingAdapter } from './adapters/picking-adapter.service'

/**
 * Lists and records picks in the backroom. The gateway doesn't offer these operations, so personal devices call the
 * store's server, too.
 */
export const PickingServices = {
  async GetDeptPickSummary({ user, ...wanted }: WrapperOptions & WantedDepartments) {
    // The reply has only department numbers. The names are read beforehand, so a failure here
    // means that the summary isn't requested at all.
    const known = await StoreServicesPublic.GetStoreDept({ user })
    return callStore({
      user,
      path: '/mobility/deptPickSummary',
      account: 'inventory',
      service: 'DeptPickSummary',
      fields: { deptPickSummaryRequest: { input: input(user), ...departments(wanted) } },
      reads: 'deptPickSummaryResponse',
      // A number that isn't among the known departments is shown without a name.
      adapter: (reply) => PickingAdapter.adaptGetPickDeptSummary(reply, known),
    })
  },

  // Without a banner, the store's operation is used.
  GetDeptBinPickSummary({
    user,
    isKorvoOrTallis,
    ...wanted
  }: WrapperOptions & WantedDepartments & { isKorvoOrTallis?: Banner }) {
    // The name serves both the path and the request element, so the two can't differ.
    const operation = isKorvoOrTallis === 'Tallis' ? 'getDeptALBinPickSummary' : 'getDeptBinPickSummary'
    // No single reply element is named here, because a club may answer under either of two names.
    // The adapter looks for both and throws if neither is there.
    return callStore({
      user,
      path: `/mobility/${operation}`,
      account: 'inventory',
      service: 'GetDeptBinPickSummary',
      fields: { [`${operation}Request`]: { input: input(user), ...departments(wanted) } },
      reads: true,
      adapter: PickingAdapter.adaptGetDeptBinPickSummary,
    })
  },

  /** The pallets with picks in a bin of a club. */
  async GetPicksInBinTallis({
    user,
    sgln,
    allDepts,
    deptNbrs,
  }: WrapperOptions & WantedDepartments & { sgln: string }) {
    const known = await StoreServicesPublic.GetStoreDept({ user })
    // The department numbers are sent only if `allDepts` is false; otherwise the list is left out.
    return callStore({
      user,
      path: '/mobility/getBinPalletInformation',
      account: 'inventory',
      service: 'GetBinItemInformation',
      fields: {
        getBinPalletInformationRequest: {
          input: input(user),
          bin: { sgln },
          allDept: allDepts,
          deptList: allDepts ? undefined : deptNbrs,
        },
      },
      reads: 'getBinPalletInformationResponse',
      // Single pallets and items become lists here, so callers needn't tell one from several.
      adapter: (reply) => PickingAdapter.adaptGetPicksInBinTallis(reply, known),
    })
  },

  /** Picks a whole pallet: it leaves its bin for the sales floor. */
  FinalizePickTallis({ user, palletID }: WrapperOptions & { palletID: string }) {
    // The pallet is identified by its ID alone; neither the bin nor a quantity is sent.
    return callStore({
      user,
      path: '/mobility/finalizePick_AL',
      account: 'inventory',
      service: 'FinalizePick',
      fields: { finalizePickRequest_AL: { input: input(user, { languageCode: user.language }), palletID } },
      changes: true,
    })
  },
}
