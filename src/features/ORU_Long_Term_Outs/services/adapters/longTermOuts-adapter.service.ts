import { list } from '@/back-end/adapters/base'
import { departmentIn, type StoreDepartments } from '@/back-end/adapters/store'
import { dateText, utcTime } from '@/core/formats/dates'
import { currency } from '@/core/formats/number-formats'
import { text } from '@/core/text'
import type { BasicCardItem } from '@/shared/items/item-info-basic-card.vue'

interface LongTermOutsDept {
  nbr: string
  /** Its number and name. */
  desc: string
  deptOuts: number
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
  /** When it can be supplied again. */
  getWellDate?: string
}

export const LongTermOutsAdapter = {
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

  adaptGetLongTermOutsByDeptDetails: (reply: {
    deptLongTermOutsDetailsList?: { deptLongTermOutsDetails?: SentItem | SentItem[] }
  }): BasicCardItem[] =>
    list<SentItem>(reply.deptLongTermOutsDetailsList?.deptLongTermOutsDetails).map(
      ({ deptNbr, itemDescription, itemNbr, retail, upc, getWellDate }) => ({
        description: itemDescription,
        retail: currency(retail),
        upc,
        keyValuePairs: [
          { key: text('deptText'), value: deptNbr },
          {
            key: text('estAvail'),
            value: dateText(getWellDate && utcTime(getWellDate), 'MM/DD/YYYY'),
          },
          { key: text('upc'), value: upc },
          { key: text('itemNbr'), value: itemNbr },
        ],
      }),
    ),
}
