import { callStore, datatypes, input, type WrapperOptions } from '@/back-end/operation'
import type { ServiceError } from '@/back-end/service-error'

const SERVICE = 'PrintItemNotOnShelfReport'

export interface OutReportRequest extends WrapperOptions {
  /** Required even if `allDepts` is "TRUE". */
  dept: { nbr: number; desc: string }
  allDepts: 'TRUE' | 'FALSE'
  /** Such as "12/31/2026". */
  date: string
}

interface Printed {
  error?: { code?: string }
}

const NO_REPORT = '402'

export const OutScannerServices = {
  /** Prints a report of the items that were missing on one day. The back end chooses the printer. */
  async PrintItemNotOnShelfReport({ user, dept, allDepts, date }: OutReportRequest) {
    const { error } = await callStore<Printed>({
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
      changes: 'printItemNotOnShelfReportResponse',
    })
    // This code means that nothing was printed, even in a reply that doesn't call itself a failure.
    if (error?.code === NO_REPORT) throw { errorCode: NO_REPORT } satisfies ServiceError
  },
}
