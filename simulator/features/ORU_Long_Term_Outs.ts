/*
 * Reports the items that are out of supply, first as a number for each department and then item by
 * item. Both operations read the store's items at each request and change nothing. An item counts
 * as out as long as it has a supplyOut.
 */
import { Failure, storeOperation } from '../back-end/operation.ts'
import type { Item } from '../store/item.ts'

export const flags = ['@UA-LTO']

export const operations = [
  storeOperation({
    path: '/mobility/getLongTermOutsByDeptSummary',
    account: 'inventory',
    service: 'getLongTermOutsByDeptSummary',
    qualified: 'all',
    request: 'getLongTermOutsByDeptSummary(input)',
    gateway: ['ORU', '/getLongTermOutsByDeptSummary'],
    reply: 'getLongTermOutsByDeptSummaryResponse',
    answer(_, { departments, items }) {
      const outs = items.filter(isOut).map(({ acctDeptNbr }) => acctDeptNbr)
      // Departments without outs are kept with 0, and a department known only from an item is
      // added. Departments 1 and 2 with outs in 2, 2 and 5 give 0, 2 and 1.
      const numbers = new Set([...departments.map(({ number }) => number), ...outs])
      return {
        deptLongTermOutsSummaryList: {
          deptLongTermOutsSummary: [...numbers].map((deptNbr) => ({
            deptNbr,
            nbrOfOuts: outs.filter((number) => number === deptNbr).length,
          })),
        },
      }
    },
  }),

  storeOperation({
    path: '/mobility/getLongTermOutsDetails',
    account: 'inventory',
    service: 'getLongTermOutsDetails',
    qualified: 'all',
    request: 'getLongTermOutsDetails(input allDepts deptNbrList(deptNbr*)? maxRecords)',
    gateway: ['ORU', '/getLongTermOutsDetails'],
    reply: 'getLongTermOutsDetailsResponse',
    answer({ allDepts, deptNbrList, maxRecords }, { items }) {
      // The flag is text, so only 'true' selects all departments. Otherwise the list decides, and
      // without a list nothing is selected.
      const outs = items
        .filter(isOut)
        .filter(({ acctDeptNbr }) => allDepts === 'true' || deptNbrList?.deptNbr.includes(acctDeptNbr))
      if (!outs.length) throw new Failure(404, 'There are no long-term outs')
      // A limit that is missing, 0 or no number becomes undefined, and slice then returns all
      // outs.
      return {
        deptLongTermOutsDetailsList: {
          deptLongTermOutsDetails: outs.slice(0, Number(maxRecords) || undefined).map((item) => ({
            deptNbr: item.acctDeptNbr,
            itemDescription: item.description,
            itemNbr: item.itemNbr,
            primeItemNbr: item.primeItemNbr,
            retail: item.retail,
            upc: ` ${item.upc} `,
            getWellDate: item.supplyOut?.until,
          })),
        },
      }
    },
  }),
]

const isOut = ({ supplyOut }: Item) => !!supplyOut
