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

/** What the back end knows about an item and one certain bin. */
export interface ItemForBin {
  item: {
    itemNbr: string
    upc: number
    primeItemNbr: string
    primeUpcNbr: string
    description: string
    size?: string
    /** Such as "3.48". */
    retail: string
    casePackQty?: string
    acctDeptNbr?: string
    /** The department's number and name. Empty until the store's departments have loaded. */
    numAndDesc: string
    /** The quantity on the screen, which the associate can correct. */
    displayQuantity?: ShownQuantity
    /** What the associate typed as the quantity, if the screen refused it. */
    refusedEntry?: string
  }
  /** The quantity that one scan adds. */
  binDefaultQty?: ShownQuantity
  currentBinQty?: string
  pickableQty?: string
  /** "true" if the item lies in another bin, too. */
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
