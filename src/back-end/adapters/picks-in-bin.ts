import type { ShownQuantity } from '@/core/formats/quantity'
import { list } from './base'
import { departmentIn, type StoreDepartments } from './store'

/** The items to pick from one bin. */
export interface PicksInBin {
  currentBinItems: { item: BinPickItem }[]
}

export interface BinPickItem {
  itemNbr: string
  /** The department's number and name. Empty if the store has no such department. */
  numAndDesc: string
  casePackQty: number
  description: string
  easInd: string
  epcInd: string
  primeItemNbr: string
  primeUpcNbr: string
  /** Such as "2.50". */
  retail: string
  size: string
  color: string
  upc: number
  /** The quantity to pick from this bin. */
  displayQuantity: ShownQuantity
  eachPickQty: number
  casePickQty: number
  acctDeptNbr: string
  uom: string
}

type CopiedTexts =
  | 'itemNbr'
  | 'description'
  | 'easInd'
  | 'epcInd'
  | 'primeItemNbr'
  | 'primeUpcNbr'
  | 'size'
  | 'color'
  | 'acctDeptNbr'
  | 'uom'

interface SentEntry {
  item: Pick<BinPickItem, CopiedTexts> & { retail: string; upc: string }
  casePackQty?: string
  binPickQty?: string
  eachPickQty?: string
  casePickQty?: string
}

/** A bin without picks may be an empty element. */
export function readPicksInBin(
  reply: { currentBin?: { itemsInBin?: SentEntry | SentEntry[] } },
  departments: StoreDepartments,
): PicksInBin {
  if (!('currentBin' in reply)) throw new Error('the reply lacks currentBin')
  const currentBinItems = list<SentEntry>(reply.currentBin?.itemsInBin).map(({ item, ...entry }) => ({
    item: {
      itemNbr: item.itemNbr,
      numAndDesc: departmentIn(departments, item.acctDeptNbr)?.numAndDesc ?? '',
      casePackQty: wholeOf(entry.casePackQty),
      description: item.description,
      easInd: item.easInd,
      epcInd: item.epcInd,
      primeItemNbr: item.primeItemNbr,
      primeUpcNbr: item.primeUpcNbr,
      retail: parseFloat(item.retail).toFixed(2),
      size: item.size,
      color: item.color,
      upc: parseInt(item.upc, 10),
      displayQuantity: entry.binPickQty ?? 0,
      eachPickQty: wholeOf(entry.eachPickQty),
      casePickQty: wholeOf(entry.casePickQty),
      acctDeptNbr: item.acctDeptNbr,
      uom: item.uom,
    },
  }))
  return { currentBinItems }
}

/** A quantity that the back end leaves out counts as 0. */
const wholeOf = (sent = '') => parseInt(sent) || 0
