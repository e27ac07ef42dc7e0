import { Failure, storeOperation } from '../back-end/operation.ts'
import { Refusal } from '../types.ts'

export const flags = ['@UA-SHELF-AVAIL']

export const operations = [
  storeOperation({
    path: '/mobility/PrintItemNotOnShelfReport',
    account: 'inventory',
    service: 'PrintItemNotOnShelfReport',
    action:
      '/StoreSystems/StoreServices/wsdl/PrintItemNotOnShelfReport/1.0/soap11/PrintItemNotOnShelfReport/PrintItemNotOnShelfReport',
    request: 'printItemNotOnShelfReportRequest(input deptList(deptList(deptNbr deptDesc)*) allDepts date)',
    qualified: ['deptList/deptList'],
    gateway: ['ORU', '/PrintItemNotOnShelfReport'],
    reply: 'printItemNotOnShelfReportResponse',
    answer({ deptList, allDepts, date }, { departments }) {
      if (!/^\d\d\/\d\d\/\d{4}$/.test(date)) throw new Refusal('date must read like "12/31/2026"')
      const [{ deptNbr }] = deptList.deptList
      const isKnown = departments.some(({ number }) => Number(number) === Number(deptNbr))
      if (allDepts !== 'TRUE' && !isKnown) throw new Failure(402, 'No report found')
    },
  }),
]
