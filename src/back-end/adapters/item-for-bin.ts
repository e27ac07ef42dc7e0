import { reactive } from 'vue'
import type { ShownQuantity } from '@/core/formats/quantity'
import { departmentIn, type StoreDepartments } from './store'

/** The numbers by which the back end knows an item. */
export interface ItemToBin {
  itemNbr: string
  upc: string | number
  primeItemNbr: string
  primeUpcNbr: string | number
}

/** An item as the back end knows it for one bin. */
export interface ItemForBin {
  item: {
    itemNbr: string
    upc: number
    primeItemNbr: string
    primeUpcNbr: string
    description: string
    size?: string
    /** "3.48" */
    retail: string
    casePackQty?: string
    acctDeptNbr?: string
    /** The department's, as soon as the store's departments are known. */
    numAndDesc: string
    /** What the associate sees and corrects. */
    displayQuantity?: ShownQuantity
    /** What the associate has typed in its place, and the screen has not taken. */
    refusedEntry?: string
  }
  /** How much one scan counts. */
  binDefaultQty?: ShownQuantity
  currentBinQty?: string
  pickableQty?: string
  /** "true" for an item that lies in another bin, too. */
  inAnotherBinInd: string
  forcedIntoBinInd: boolean
}

interface SentItem {
  item: Omit<ItemForBin['item'], 'upc' | 'numAndDesc'> & { upc: string }
  binDefaultQty?: string
  currentBinQty?: string
  pickableQty?: string
  inAnotherBinInd?: string
}

export function adaptItemForBin(
  { item: sent, inAnotherBinInd, ...quantities }: SentItem,
  departments: Promise<StoreDepartments>,
): ItemForBin {
  if (!inAnotherBinInd) throw new Error('the reply does not tell whether the item lies in another bin')
  const { binDefaultQty, currentBinQty, pickableQty } = quantities
  const item = reactive({
    itemNbr: sent.itemNbr,
    upc: parseInt(sent.upc, 10),
    primeItemNbr: sent.primeItemNbr,
    primeUpcNbr: sent.primeUpcNbr,
    description: sent.description,
    size: sent.size,
    retail: parseFloat(sent.retail).toFixed(2),
    casePackQty: sent.casePackQty,
    acctDeptNbr: sent.acctDeptNbr,
    numAndDesc: '',
    displayQuantity: binDefaultQty,
  })
  void departments.then((known) => {
    item.numAndDesc = departmentIn(known, sent.acctDeptNbr)?.numAndDesc ?? ''
  })
  return { item, binDefaultQty, currentBinQty, pickableQty, inAnotherBinInd, forcedIntoBinInd: false }
}
