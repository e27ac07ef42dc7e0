import { list } from '@/back-end/adapters/base'
import { departmentIn, type StoreDepartments } from '@/back-end/adapters/store'
import type { ListedBin } from '@/shared/bins/bin-selection'

/** A department with picks in the backroom. */
interface PickDeptEntry {
  nbr: string
  /** The department's number and name. */
  desc: string
  /** The number of picks in its bins. */
  numPicks: string
}

/** The content of a bin in a club. */
interface BinPalletInfo {
  palletsInBin: PalletInBin[]
  itemsInBin: { item: ItemInClub & { numAndDesc: string } }[]
}

export interface PalletInBin {
  palletID: string
  palletCreateDate: string
  itemsOnPallet: ItemOnPallet[]
}

interface ItemOnPallet {
  item: ItemInClub
  itemQtyOnPallet: string
}

interface ItemInClub {
  description?: string
  acctDeptNbr: string
}

interface SentDept {
  dept: { deptNbr: string }
  skuQty: string
}

export const PickingAdapter = {
  adaptGetPickDeptSummary: (
    { binList }: { binList?: SentDept | SentDept[] },
    departments: StoreDepartments,
  ): PickDeptEntry[] =>
    list<SentDept>(binList).map(({ dept: { deptNbr }, skuQty }) => ({
      nbr: deptNbr,
      desc: nameOf(deptNbr, departments),
      numPicks: skuQty,
    })),

  /** The reply for a club may have the same names as that for a store, or its own. */
  adaptGetDeptBinPickSummary(reply: Record<string, any>): ListedBin[] {
    const name = ['getDeptBinPickSummaryResponse', 'getDeptALBinPickSummaryResponse'].find(
      (one) => one in reply,
    )
    if (!name) throw new Error('the reply lacks the list of bins')
    const { deptBinPickSummary, deptALBinPickSummary = deptBinPickSummary } = reply[name] ?? {}
    return list<any>(deptALBinPickSummary).map(({ bin, skuQty }) => ({ skuQty, ...bin }))
  },

  adaptGetPicksInBinTallis(reply: Record<string, any>, departments: StoreDepartments): BinPalletInfo {
    if (!('currentBin' in reply)) throw new Error('the reply lacks currentBin')
    const { palletsInBin, itemsInBin } = reply.currentBin ?? {}
    return {
      palletsInBin: list(palletsInBin).map((pallet) => ({
        ...pallet,
        itemsOnPallet: list(pallet.itemsOnPallet),
      })),
      itemsInBin: list(itemsInBin).map(({ item }) => ({
        item: { ...item, numAndDesc: nameOf(item?.acctDeptNbr, departments) },
      })),
    }
  },
}

const nameOf = (number: string, departments: StoreDepartments) =>
  departmentIn(departments, number)?.numAndDesc ?? number
