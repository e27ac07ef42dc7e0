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
  /** The bin that is counted. */
  sgln: string
  upc: string | number
  /** How many the screen shows already, in eaches or by weight. */
  currentQty: number
  /** How readily the store picks for its sales floor. */
  sensitivityLevel?: string | number
  /** False when only the quantity was changed. */
  scannedInd: boolean
}

interface FreightOptions extends WrapperOptions {
  transactionID: string
  /** Of a case or an item, as it was scanned or typed. */
  barCode: string
  /** The rules by which it is worked. */
  applicationName: 'BR_FRESH'
}

/** What the backroom tool asks of the back end. */
export const BackroomToolServices = {
  /** The departments whose bins are to be capped or picked from. */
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

  /** The bins that are to be capped or picked from, none when all are worked. */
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

  /** An item in a bin that is counted, and whether the sales floor needs it. Code 400 says that it is not on file. */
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
      // What was scanned belongs to the count, whatever screen comes.
      forApp: true,
      adapter: (reply) => BackroomToolAdapter.adaptGetOruItemInfoCheckBinPick(reply, departments),
    })
  },

  /**
   * How a case of fresh freight is to be worked. Code 404 says that its item is not on file, and the description
   * tells its UPC; code 405 that it is not fresh.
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

  /** Tells how much of a case went to the sales floor at once. */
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
      changes: 'stockNewFreightResponse',
    })
  },
}
