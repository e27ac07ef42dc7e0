import { list } from '@/back-end/adapters/base'
import type { BinListEntry } from '@/back-end/adapters/binning'
import { departmentIn, type StoreDepartments } from '@/back-end/adapters/store'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { binText } from '@/shared/bins/bin-selection'

/** A department with bins to cap or pick from. */
export interface BkrmToolDept {
  nbr: string
  /** The department's number and name. */
  desc: string
  /** The number of picks in its bins. */
  numPicks?: string
  /** The number of its bins to cap. */
  numBins?: string
}

/** A bin to cap or pick from. */
export interface BkrmToolBin extends BinListEntry {
  /** The number of picks in the bin, or "A" if it only needs capping. */
  skuQty: string
  binAuditReasonDetails: { auditCode: string }[]
}

/** A case of fresh freight. */
export interface FreshFreightResult {
  /** The bins that already hold the item, as printed on their labels. */
  binList: string[]
  itemDetails: FreshFreightItem
  /** How many the sales floor needs, or 0. */
  returnQty: number
}

export interface FreshFreightItem {
  itemNbr: string
  upc: number
  description: string
  /** "3.48" */
  retail: string
  uom: string
  /** The department's number and name, if the store has the department. */
  numAndDesc: string
  /** The number of pieces in a case. */
  casePackQty: number
}

/** An item scanned while a bin is counted. */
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
    /** The department's number and name, if the store has the department. */
    numAndDesc: string
    casePackQty: number
    inAnotherBinInd: boolean
    /** How many the bin holds, as shown and corrected on the screen. */
    displayQuantity?: ShownQuantity
  }
  /** How many the bin holds according to the store's records. */
  currentBinQty: string
  /** "SUPPLIER" when a supplier looks after the item. */
  applicationName?: string
  /** How readily the store's rules ask for a pick; "-1" if none applies. */
  sensitivityLevel?: string
  /** How many the sales floor needs. */
  pickableQty: number
  /** The rule that asks for the pick. */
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
        casePackQty: parseInt(sent.casePackQty) || 0,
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
