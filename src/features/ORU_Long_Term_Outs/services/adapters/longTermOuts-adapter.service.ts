/*
 * Turns the store's replies about long-term outs into rows for the screen: one function for the
 * counts by department, one for the items. Both pass the reply's records through `list` before
 * mapping, because the reply may hold a single object, an array or nothing at all.
 */
import { list } from '@/back-end/adapters/base'
import { departmentIn, type StoreDepartments } from '@/back-end/adapters/store'
import { dateText, utcTime } from '@/core/formats/dates'
import { currency } from '@/core/formats/number-formats'

interface LongTermOutsDept {
  nbr: string
  /** The department's number and name. */
  desc: string
  /**
   * Always a number: "12" becomes 12, while a missing or unreadable count becomes 0.
   */
  deptOuts: number
}

export interface LongTermOutItem {
  deptNbr: string
  description: string
  itemNbr: string
  upc: string
  /** Formatted for the screen, as is `available`. */
  retail: string
  available: string
}

interface SentDept {
  deptNbr: string
  nbrOfOuts?: string
}

interface SentItem {
  deptNbr: string
  itemDescription: string
  itemNbr: string
  retail: string
  upc: string
  /** The date from which the item can be supplied again. */
  getWellDate?: string
}

export const LongTermOutsAdapter = {
  // A department that isn't among `departments` still gets a row, with its bare number as the
  // description.
  adaptGetLongTermOutsByDeptSummary: (
    reply: { deptLongTermOutsSummaryList?: { deptLongTermOutsSummary?: SentDept | SentDept[] } },
    departments: StoreDepartments,
  ): LongTermOutsDept[] =>
    list<SentDept>(reply.deptLongTermOutsSummaryList?.deptLongTermOutsSummary).map(
      ({ deptNbr, nbrOfOuts }) => ({
        nbr: deptNbr,
        desc: departmentIn(departments, deptNbr)?.numAndDesc ?? deptNbr,
        deptOuts: parseInt(nbrOfOuts ?? '') || 0,
      }),
    ),

  // `getWellDate` is converted with `utcTime` only if it is there. A missing or empty one goes to
  // `dateText` as it is.
  adaptGetLongTermOutsByDeptDetails: (reply: {
    deptLongTermOutsDetailsList?: { deptLongTermOutsDetails?: SentItem | SentItem[] }
  }): LongTermOutItem[] =>
    list<SentItem>(reply.deptLongTermOutsDetailsList?.deptLongTermOutsDetails).map(
      ({ deptNbr, itemDescription, itemNbr, retail, upc, getWellDate }) => ({
        deptNbr,
        description: itemDescription,
        itemNbr,
        upc,
        retail: currency(retail),
        available: dateText(getWellDate && utcTime(getWellDate), 'MM/DD/YYYY'),
      }),
    ),
}
