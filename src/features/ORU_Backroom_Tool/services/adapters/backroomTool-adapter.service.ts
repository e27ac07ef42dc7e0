import { list } from '@/back-end/adapters/base'
import type { BinListEntry } from '@/back-end/adapters/binning'
import { departmentIn, type StoreDepartments } from '@/back-end/adapters/store'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { binText } from '@/shared/bins/bin-selection'

/** A department with work in the backroom. */
export interface BkrmToolDept {
  nbr: string
  /** Its number and name. */
  desc: string
  /** What waits in its bins. */
  numPicks?: string
  /** How many of them are to be capped. */
  numBins?: string
}

/** A bin that is to be capped, or to be picked from. */
export interface BkrmToolBin extends BinListEntry {
  /** How many picks wait in it; "A" when it is only to be capped. */
  skuQty: string
  binAuditReasonDetails: { auditCode: string }[]
}

/** A case of fresh freight. */
export interface FreshFreightResult {
  /** The bins that hold the item already, as their labels read. */
  binList: string[]
  itemDetails: FreshFreightItem
  /** How many the sales floor needs; 0 when it needs none. */
  returnQty: number
}

export interface FreshFreightItem {
  itemNbr: string
  upc: number
  description: string
  /** "3.48" */
  retail: string
  uom: string
  /** The department's, or nothing when the store has no such department. */
  numAndDesc: string
  /** How many the case holds. */
  casePackQty: number
}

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

type OneOrMany<T> = T | T[]

interface SentDept {
  dept: { deptNbr: string }
  skuQty?: string
  binAuditCount?: string
}

interface SentBin {
  bin: BinListEntry
  skuQty?: string
  binAuditReasonDetails?: OneOrMany<{ auditCode: string }>
}

interface SentFreight {
  binList?: OneOrMany<{ aisle: string; rack: string; slot: string }>
  itemInfo: {
    acctDeptNbr: string
    casePackQty: string
    itemDescription: string
    itemNbr: string
    retailPrice: { amount: { value: string } }
    unitOfMeasure: string
    upc: string
  }
  evaluationResult?: string
  returnQty?: string
}

export const BackroomToolAdapter = {
  adaptGetBkrmToolDeptList: (
    { binList }: { binList?: OneOrMany<SentDept> },
    departments: StoreDepartments,
  ): BkrmToolDept[] =>
    list<SentDept>(binList).map(({ dept: { deptNbr: nbr }, skuQty, binAuditCount }) => ({
      nbr,
      desc: departments[nbr]?.numAndDesc ?? nbr,
      numPicks: skuQty,
      numBins: binAuditCount,
    })),

  adaptGetBkrmToolDeptBinList: ({
    deptBinPickSummary,
  }: {
    deptBinPickSummary?: OneOrMany<SentBin>
  }): BkrmToolBin[] =>
    list<SentBin>(deptBinPickSummary).map(({ bin, skuQty, binAuditReasonDetails }) => ({
      ...bin,
      skuQty: Number(skuQty) ? skuQty! : 'A',
      binAuditReasonDetails: list(binAuditReasonDetails),
    })),

  adaptProcessNewFreight(
    { binList, itemInfo: sent, evaluationResult, returnQty }: SentFreight,
    departments: StoreDepartments,
  ): FreshFreightResult {
    return {
      binList: list(binList).map(binText),
      itemDetails: {
        itemNbr: sent.itemNbr,
        upc: parseInt(sent.upc, 10),
        description: sent.itemDescription,
        retail: parseFloat(sent.retailPrice.amount.value).toFixed(2),
        uom: sent.unitOfMeasure,
        numAndDesc: departmentIn(departments, sent.acctDeptNbr)?.numAndDesc ?? '',
        casePackQty: parseInt(sent.casePackQty) || 0,
      },
      returnQty: evaluationResult === 'true' ? Math.max(0, parseInt(returnQty ?? '') || 0) : 0,
    }
  },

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
