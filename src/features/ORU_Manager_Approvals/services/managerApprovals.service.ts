/*
 * Builds the three requests of a review and hands them to `callStore`: the departments with
 * waiting counts, the items of one department, and the manager's decisions. The two that read data
 * name the element of the reply to use and the adapter that turns it into the screens' types. The
 * helpers at the end supply the addresses, the device, the task and the user, so that the methods
 * state only what differs.
 */
import { callStore, type WrapperOptions } from '@/back-end/operation'
import { settings } from '@/core/settings'
import type { UserDetails } from '@/core/user'
import {
  ManagerApprovalsAdapter,
  type ChangedProductEntry,
} from './adapters/managerApprovals-adapter.service'

/** The manager's decision. With "noAction", the count still needs approval. */
export type Decision = 'noAction' | 'deny' | 'approve'

/**
 * The screen can pass its whole items, but only these fields are sent.
 */
type DecidedItem = Pick<ChangedProductEntry, 'gtin' | 'itemNbr'> & { decision: Decision }

/**
 * "noAction" has no code here, so such items must be left out before the lookup.
 */
const statusCodes = { approve: '1', deny: '0' }

/** Counts that the store's rules didn't accept by themselves, so that they need a manager's approval. */
export const ManagerApprovalsServices = {
  GetProductCountChangeRequestSummary({ user }: WrapperOptions) {
    return callStore({
      ...review('GetProductCountChangeRequestSummary', 'GetProductCountChangeRequestSummary'),
      user,
      fields: {
        GetProductCountChangeRequestSummaryRequest: {
          device: device(),
          task,
          user: reviewer(user),
        },
      },
      reads: 'GetProductCountChangeRequestSummaryResponse',
      adapter: ManagerApprovalsAdapter.adaptGetProductCountChangeRequestSummary,
    })
  },

  // The operation, the service and the action have three different names here, so none can be
  // derived from another.
  GetChangedProductsForDept({ user, deptNbr }: WrapperOptions & { deptNbr?: string }) {
    return callStore({
      ...approvals('getPIOHInfo', 'GetPIInfo', 'GetOHChangesCountForDept'),
      user,
      fields: {
        getPIOHInfoRequest: {
          device: device(),
          task,
          accountingDepartment: { number: deptNbr },
          user: reviewer(user, { type: { type: '1' }, supplier: { supplierID: '1' } }),
        },
      },
      reads: 'getPIOHInfoResponse',
      adapter: ManagerApprovalsAdapter.adaptGetChangedProductsForDept,
    })
  },

  // Sends one entry for each approved or denied item, with the department repeated in each. Items
  // with "noAction" are dropped, so they keep waiting in the store. If no item has a decision, the
  // request still goes out with an empty list, so callers should check for one first.
  FinalizeCountChange({
    user,
    items,
    dept,
  }: WrapperOptions & { items: readonly DecidedItem[]; dept?: string }) {
    return callStore({
      ...review('FinalizeCountChangeRequest', 'GetCountChangeRequests'),
      user,
      fields: {
        FinalizeCountChangeRequestRequest: {
          device: device(),
          productCountChangeRequests: {
            productCountChangeRequest: items.flatMap(({ decision, gtin, itemNbr }) =>
              decision === 'noAction'
                ? []
                : {
                    status: { code: statusCodes[decision] },
                    accountingDepartment: { number: dept },
                    globalTradeItem: { gtin },
                    item: { number: itemNbr },
                    user: reviewer(user, { type: { type: '0' } }),
                  },
            ),
          },
          task,
        },
      },
      changes: true,
    })
  },
}

/**
 * For the operations that belong to the service `ReviewProductCountUpdates`; only the operation
 * and the action differ.
 */
const review = (operation: string, action: string) =>
  approvals(operation, 'ReviewProductCountUpdates', action)

/**
 * The operation gives the two addresses, such as `/storemgmttools/getPIOHInfo` and `/getPIOHInfo`
 * for the gateway. The service gives the namespace and, together with the action, the SOAP action.
 * The doubled slash after `1.0` is part of that text.
 */
const approvals = (operation: string, service: string, action: string) =>
  ({
    path: `/storemgmttools/${operation}`,
    gateway: `/${operation}`,
    account: 'storeManagement',
    qualified: 'all',
    namespace: `/SupplyChain/InventoryManagement/datatypes/${service}/1.0/`,
    action: `/SupplyChain/InventoryManagement/wsdl/${service}/1.0//soap11/${service}/${action}`,
  }) as const

const task = { code: '1' }
/** All devices send the same id, as the server knows no other. */
const device = () => ({ id: settings.approvalsDeviceId })

/**
 * `more` is spread in the middle, so its fields come between the credentials and the language in
 * the order of keys. Without it, only those two are sent.
 */
const reviewer = ({ userid, language }: UserDetails, more?: object) => ({
  credentials: { userID: userid },
  ...more,
  language: { code: language },
})
