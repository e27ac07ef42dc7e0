/*
 * Sends a finished overstock audit to the store and reads back its results, as summaries or item
 * by item, and the names of the modular categories. Each operation builds its request fields and
 * hands them to `callStore`, and the reading ones also name the adapter that reshapes the reply.
 * Code 3 links the two directions: it is sent for items without a result, and the summary adapter
 * later leaves it out of the audited counts.
 */
import {
  callStore,
  datatypes,
  departments,
  input,
  type WantedDepartments,
  type WrapperOptions,
} from '@/back-end/operation'
import type { Fields } from '@/back-end/transport/fields'
import { OverstockAuditAdapter } from './adapters/overstockAudit-adapter.service'

/** An item of an audit, as it is sent at the end. */
export interface AuditedItem {
  itemNbr: string
  numScans: number
  /** Whether the sales floor needed the item, so that the associate judged it. */
  flagged?: boolean
  /** The code of the result. */
  stockStatus?: number
  qty: number
}

/** Times in UTC, such as "2027-01-01T12:00:00Z". */
interface ResultWindow {
  start: string
  end: string
}

interface ResultOptions extends WrapperOptions, WantedDepartments, ResultWindow {
  /**
   * The result codes to ask for. The summaries add code 3 themselves, so callers leave it out.
   */
  codeList: readonly number[]
}

interface DetailOptions extends WrapperOptions, ResultWindow {
  codeList: readonly number[]
  /** An empty list means all departments, and in `catgList` all categories. */
  deptList: readonly string[]
  /**
   * The categories apply within the departments of `deptList`.
   */
  catgList: readonly string[]
}

/** The result code of items that the sales floor doesn't need. */
const NO_PICK_NEED = 3

/** The gateway doesn't offer these operations, so personal devices call the store's server, too. */
export const OverstockAuditServices = {
  // An item without `stockStatus` goes out with code 3, and one without `flagged` as not flagged.
  // So an item with only a number, scans and a quantity still makes a complete entry.
  FinalizeOverstockAudit: ({ user, items }: WrapperOptions & { items: readonly AuditedItem[] }) =>
    callStore({
      ...askedAs('FinalizeOverstockAudit', 'finalizeOverstockAudit'),
      user,
      qualified: ['scannedItemsList'],
      fields: {
        finalizeOverstockAudit: {
          input: input(user),
          scannedItemsList: items.map(({ itemNbr, numScans, flagged = false, stockStatus, qty }) => ({
            itemNbr,
            itemScannedCount: numScans,
            itemGotFlagged: flagged,
            itemStockStatusCode: stockStatus ?? NO_PICK_NEED,
            totalItemQuantity: qty,
          })),
        },
      },
      changes: true,
    }),

  // Code 3 goes in front of the wanted codes, so [4, 5, 6] is asked for as [3, 4, 5, 6]. The
  // adapter adds the scanned totals of the lines it gets but drops their code 3 counts.
  GetModDeptOverstockAuditResSummary: ({ user, ...wanted }: ResultOptions) =>
    callStore({
      ...askedAs('GetModlrDeptOvrstkAudtResltSumry', 'getModlrDeptOvrstkAudtResltSumry'),
      user,
      fields: {
        getModlrDeptOvrstkAudtResltSumry: {
          input: input(user),
          ...departments(wanted),
          ...results(wanted, [NO_PICK_NEED, ...wanted.codeList]),
        },
      },
      reads: 'getModlrDeptOvrstkAudtResltSumryResp',
      adapter: OverstockAuditAdapter.processAuditResultSummary,
    }),

  // Takes the same options as the summary by department, and shares its adapter. Lines that carry
  // a category number fill `categories` there. Only departments can be narrowed, since all
  // categories are always asked for.
  GetModCatOverstockAuditResSummary: ({ user, ...wanted }: ResultOptions) =>
    callStore({
      ...askedAs('GetModlrDeptCatgOvrstkAudtResltSumry', 'getModlrDeptCatgOvrstkAudtResltSumry'),
      user,
      fields: {
        getModlrDeptCatgOvrstkAudtResltSumry: {
          input: input(user),
          ...departments(wanted),
          allCatgs: true,
          ...results(wanted, [NO_PICK_NEED, ...wanted.codeList]),
        },
      },
      reads: 'getModlrDeptCatgOvrstkAudtResltSumryResp',
      adapter: OverstockAuditAdapter.processAuditResultSummary,
    }),

  // Asks for just the codes in `codeList`, without adding code 3. Empty lists turn into the flags
  // for all departments and all categories, and the category list is then left undefined. A
  // `catgList` of ['2', '5'] is sent as two entries, each with its own `catgNbr`.
  GetDetailOverstockAuditResult: ({ user, deptList, catgList, ...wanted }: DetailOptions) =>
    callStore({
      ...askedAs('GetDtlOvrstckAudtReslt', 'getDtlOvrstckAudtReslt'),
      user,
      fields: {
        getDtlOvrstckAudtReslt: {
          input: input(user, { languageCode: user.language }),
          ...departments({ allDepts: !deptList.length, deptNbrs: deptList }),
          allCatgs: !catgList.length,
          catgList: catgList.length ? { catgList: catgList.map((catgNbr) => ({ catgNbr })) } : undefined,
          ...results(wanted, wanted.codeList),
        },
      },
      reads: 'getDtlOvrstckAudtResltResponse',
      adapter: OverstockAuditAdapter.adaptGetDetailOverstockAuditResult,
    }),

  // Spells out its path, account and namespace because it doesn't use the inventory account that
  // `askedAs` sets. Its adapter goes by the order of values in an entry, not by their keys.
  GetModlrCatgByModlrDept: ({ user, allDepts, deptNbrs = [] }: WrapperOptions & WantedDepartments) =>
    callStore({
      user,
      path: '/mobility/getModlrCatgByModlrDept',
      account: 'storeTouring',
      namespace: datatypes('GetModlrCatgByModlrDept'),
      action: '/StoreSystems/StoreServices/wsdl/GetModlrCatgByModlrDept//1.0/soap11/GetModlrCatgByModlrDept',
      fields: {
        getModlrCatgByModlrDept: { input: input(user), allModlrDepts: allDepts, modlrDeptLst: deptNbrs },
      },
      reads: true,
      forApp: true,
      adapter: OverstockAuditAdapter.adaptGetModlrCatgByModlrDept,
    }),
}

/**
 * The operations above can use this and `results` because they call them only when a request is
 * made, after the module has loaded.
 */
const askedAs = (service: string, name: string) =>
  ({ path: `/mobility/${name}`, account: 'inventory', service }) as const

/**
 * Shared by the three operations that read results, so that the time window and codes go out under
 * the same names.
 */
const results = ({ start, end }: ResultWindow, auditCodes: readonly number[]): Fields => ({
  resultsFromTs: start,
  resultsToTs: end,
  itemSumryInd: true,
  auditCodes,
})
