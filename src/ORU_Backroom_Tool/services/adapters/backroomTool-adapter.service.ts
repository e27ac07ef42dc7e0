import { quantityOf, type ShownQuantity } from '@/ORU_Mobile/core/quantity'
import { departmentIn, type StoreDepartments } from '@/ORU_SOAPClient/adapters/store-adapter.service.public'

/** An item that was scanned in a bin. */
export interface CheckBinPickItem {
  item: {
    itemNbr: string
    upc: number
    primeItemNbr: string
    primeUpcNbr: string
    description: string
    size: string
    uom: string
    /** "3.48" */
    retail: string
    acctDeptNbr: string
    /** The department's, or nothing when the store has no such department. */
    numAndDesc: string
    casePackQty: number
    inAnotherBinInd: boolean
    /** How many the bin holds, as the associate sees and corrects it. */
    displayQuantity?: ShownQuantity
  }
  /** How many the bin holds by the books. */
  currentBinQty: string
  /** "SUPPLIER" when a supplier looks after the item. */
  applicationName?: string
  /** How readily one has to pick for a rule to ask for it; "-1" when none does. */
  sensitivityLevel?: string
  /** How many of them the sales floor needs. */
  pickableQty: number
  /** The rule that says so. */
  pickedByOruRule?: { ruleNbr: string; versionNbr: string }
}

type SentText =
  | 'itemNbr'
  | 'primeItemNbr'
  | 'primeUpcNbr'
  | 'description'
  | 'size'
  | 'uom'
  | 'retail'
  | 'acctDeptNbr'
  | 'upc'
  | 'casePackQty'

interface SentItem extends Pick<CheckBinPickItem, 'currentBinQty' | 'applicationName' | 'pickedByOruRule'> {
  itemInfo: Record<SentText, string>
  itemQtyToDisplay: string
  inAnotherBinInd?: string
  lowestSuccessfulSensitivityLevel?: string
  pickableQty?: string
}

export const BackroomToolAdapter = {
  adaptGetOruItemInfoCheckBinPick(
    { itemInfo: sent, itemQtyToDisplay, inAnotherBinInd, ...facts }: SentItem,
    departments: StoreDepartments,
  ): CheckBinPickItem {
    return {
      item: {
        itemNbr: sent.itemNbr,
        upc: parseInt(sent.upc, 10),
        primeItemNbr: sent.primeItemNbr,
        primeUpcNbr: sent.primeUpcNbr,
        description: sent.description,
        size: sent.size,
        uom: sent.uom,
        retail: parseFloat(sent.retail).toFixed(2),
        acctDeptNbr: sent.acctDeptNbr,
        numAndDesc: departmentIn(departments, sent.acctDeptNbr)?.numAndDesc ?? '',
        casePackQty: parseInt(sent.casePackQty),
        inAnotherBinInd: inAnotherBinInd === 'true',
        displayQuantity: quantityOf(itemQtyToDisplay),
      },
      currentBinQty: facts.currentBinQty,
      applicationName: facts.applicationName,
      sensitivityLevel: facts.lowestSuccessfulSensitivityLevel,
      pickableQty: quantityOf(facts.pickableQty) ?? 0,
      pickedByOruRule: facts.pickedByOruRule,
    }
  },
}
