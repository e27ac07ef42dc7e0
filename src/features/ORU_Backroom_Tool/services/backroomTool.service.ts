import {
  callStore,
  datatypes,
  departments,
  input,
  type WantedDepartments,
  type WrapperOptions,
} from '@/back-end/operation'
import { StoreServicesPublic } from '@/back-end/operations/store'
import { BackroomToolAdapter } from './adapters/backroomTool-adapter.service'

interface CheckBinPickOptions extends WrapperOptions {
  /** The bin being counted. */
  sgln: string
  upc: string | number
  /** How many the screen shows before this scan, in eaches or by weight. */
  currentQty: number
  /** How readily the store's rules should ask for a pick. */
  sensitivityLevel?: string | number
  /** False if only the quantity was changed. */
  scannedInd: boolean
}

interface FreightOptions extends WrapperOptions {
  transactionID: string
  /** The barcode of a case or an item, scanned or typed. */
  barCode: string
  /** Names the set of store rules to apply. */
  applicationName: 'BR_FRESH'
}

/** The back end operations that only the backroom tool uses. */
export const BackroomToolServices = {
  /** The departments with bins to cap or pick from. */
  async GetBkrmToolDeptList({ user, ...wanted }: WrapperOptions & WantedDepartments) {
    const known = await StoreServicesPublic.GetStoreDept({ user })
    return callStore({
      user,
      path: '/mobility/deptAuditPickSummary',
      account: 'inventory',
      service: 'DeptAuditPickSummary',
      action: '/StoreSystems/StoreServices/wsdl/DeptAuditPickSummary//1.0/soap11/DeptAuditPickSummary',
      gateway: '/deptAuditPickSummary',
      fields: { deptAuditPickSummary: { input: input(user), ...departments(wanted) } },
      reads: 'deptAuditPickSummaryResponse',
      adapter: (reply) => BackroomToolAdapter.adaptGetBkrmToolDeptList(reply, known),
    })
  },

  /** The bins to cap or pick from. The list is empty when all are done. */
  GetBkrmToolDeptBinList({ user, ...wanted }: WrapperOptions & WantedDepartments) {
    return callStore({
      user,
      path: '/mobility/deptPickAuditBinSummary',
      account: 'inventory',
      service: 'DeptPickAuditBinSummary',
      action: datatypes('DeptPickAuditBinSummary'),
      gateway: '/deptPickAuditBinSummary',
      fields: { deptPickAuditBinSummary: { input: input(user), ...departments(wanted) } },
      reads: 'deptPickAuditBinSummaryResponse',
      adapter: BackroomToolAdapter.adaptGetBkrmToolDeptBinList,
    })
  },

  /**
   * Looks up an item while its bin is counted, and tells how many the sales floor needs. Error 400 means that the
   * item is not on file.
   */
  async GetOruItemInfoCheckBinPick({ user, sgln, upc, ...scan }: CheckBinPickOptions) {
    const departments = await StoreServicesPublic.GetStoreDept({ user })
    return callStore({
      user,
      path: '/mobility/getOruItemInfoCheckBinPick',
      account: 'inventory',
      service: 'getOruItemInfoCheckBinPick',
      gateway: '/getOruItemInfoCheckBinPick',
      fields: {
        getOruItemInfoCheckBinPick: {
          coreInput: input(user),
          bin: { SGLN: sgln },
          UPC: upc,
          currentUserInputQty: scan.currentQty,
          pickRuleSensitivity: scan.sensitivityLevel,
          itemScannedIndicator: scan.scannedInd,
        },
      },
      reads: 'getOruItemInfoCheckBinPickResponse',
      // The scanned item belongs to the count even if the associate opens another screen meanwhile.
      forApp: true,
      adapter: (reply) => BackroomToolAdapter.adaptGetOruItemInfoCheckBinPick(reply, departments),
    })
  },

  /**
   * Looks up a case of fresh freight. Error 404 means that its item is not on file; the error description is its UPC.
   * Error 405 means that the item is not fresh.
   */
  async ProcessNewFreight({ user, transactionID, barCode, applicationName }: FreightOptions) {
    const known = await StoreServicesPublic.GetStoreDept({ user })
    return callStore({
      user,
      path: '/mobility/processNewFreight',
      account: 'inventory',
      service: 'processNewFreight',
      gateway: '/processNewFreight',
      fields: {
        processNewFreight: { coreInput: input(user), transactionID, barCode, applicationName },
      },
      reads: 'processNewFreightResponse',
      adapter: (reply) => BackroomToolAdapter.adaptProcessNewFreight(reply, known),
    })
  },

  /** Records how much of a case went straight to the sales floor. */
  StockNewFreight({
    user,
    itemNbr,
    upc,
    stockQty,
  }: WrapperOptions & { itemNbr: string; upc: number; stockQty: number }) {
    return callStore({
      user,
      path: '/mobility/stockNewFreight',
      account: 'inventory',
      service: 'stockNewFreight',
      gateway: '/stockNewFreight',
      fields: {
        stockNewFreight: {
          coreInput: input(user),
          item: { itemNbr, upcNbr: upc },
          stockQty,
          transactionID: '1',
        },
      },
      changes: true,
    })
  },
}
