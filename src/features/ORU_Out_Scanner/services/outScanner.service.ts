import { callStore, datatypes, input, type WrapperOptions } from '@/back-end/operation'

const SERVICE = 'PrintItemNotOnShelfReport'

export interface OutReportRequest extends WrapperOptions {
  /** Required even if `allDepts` is "TRUE". */
  dept: { nbr: number; desc: string }
  allDepts: 'TRUE' | 'FALSE'
  /** Such as "12/31/2026". */
  date: string
}

export const OutScannerServices = {
  /** Prints a report of the items that were missing on one day. The back end chooses the printer. */
  PrintItemNotOnShelfReport: ({ user, dept, allDepts, date }: OutReportRequest) =>
    callStore({
      user,
      path: `/mobility/${SERVICE}`,
      gateway: `/${SERVICE}`,
      account: 'inventory',
      namespace: datatypes(SERVICE),
      action: `/StoreSystems/StoreServices/wsdl/${SERVICE}/1.0/soap11/${SERVICE}/${SERVICE}`,
      qualified: ['deptList/deptList'],
      fields: {
        printItemNotOnShelfReportRequest: {
          input: input(user, { languageCode: user.language }),
          deptList: { deptList: [{ deptNbr: dept.nbr, deptDesc: dept.desc }] },
          allDepts,
          date,
        },
      },
      changes: true,
    }),
}
