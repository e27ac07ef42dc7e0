/*
 * Turns the back end's replies about a store's count activity into typed lists: departments with
 * open counts, items with their counts, and places still to be audited. The replies carry numbers
 * and flags as strings, and may hold one object, an array or nothing where a list is meant, so
 * each method of `ActivityAdapter` passes its part through `list` before mapping. The small
 * readers below it convert single entries and share `dateOf` for timestamps. Nothing is kept
 * between calls.
 */
import { list } from '@/back-end/adapters/base'
import type { StoreDepartments } from '@/back-end/adapters/store'
import { storeTime } from '@/core/formats/dates'
import { formatAisleFromObj, formatBinNbrFromObj } from '@/core/formats/helpers'

/** The progress of a department's counts. */
export interface DeptCountSummary {
  deptNbr: string
  /** The number of open counts. */
  qty: number
  completed: boolean
  /** The department's number and name, or the number alone when the store's list lacks it. */
  deptDesc: string
}

export interface ItemCountDetails {
  itemInfo: CountedItemInfo
  salesFloor: { qty: number; isCounted: boolean; countedTS?: Date }
  backroom: {
    qty: number
    isCounted: boolean
    countedTS?: Date
    allBinsAudited: boolean
    expirationTS?: Date
  }
}

/** As the back end sends it, except for the UPC. */
interface CountedItemInfo {
  itemNbr: string
  upc: number
  primeItemNbr: string
  primeUpcNbr: string
  description: string
  retail: string
  size: string
  color: string
  acctDeptNbr: string
  casePackQty: string
  epcInd: string
  easInd: string
}

/** A place in the backroom, or a section of a club, that is to be audited before the counts are done. */
export interface CountBinToAudit {
  sgln: string
  aisle?: string
  rack?: string
  slot?: string
  zone?: string
  section?: string
  /** As the label on the place has it: "007/012/003", or "A12-3". */
  formatted: string
}

export interface CountExceptionResult {
  /** "true" if the count was approved at once. Otherwise it waits for a manager. */
  isItemAutoApproved?: string
}

export const ActivityAdapter = {
  adaptGetActivityDeptList: (
    { deptCountsList }: { deptCountsList?: { deptCountSummary?: SentSummary | SentSummary[] } },
    departments: StoreDepartments,
  ): DeptCountSummary[] =>
    list<SentSummary>(deptCountsList?.deptCountSummary).map(({ deptNbr, totalOpenCounts, isComplete }) => ({
      deptNbr,
      qty: parseInt(totalOpenCounts, 10),
      completed: isComplete === 'true',
      deptDesc: departments[deptNbr]?.numAndDesc ?? deptNbr,
    })),

  adaptGetActivityItemList: ({
    itemCountDetailsList,
  }: {
    itemCountDetailsList?: { itemCountDetails?: SentItem | SentItem[] }
  }): ItemCountDetails[] => list<SentItem>(itemCountDetailsList?.itemCountDetails).map(readItem),

  // The bins win whenever their list is there, even if it holds no `binInfo`; the sections are
  // read only without it. With neither, `list` is handed undefined.
  adaptGetActivityBinList: ({
    unAuditedBinsList: bins,
    unAuditedALBinsList: sections,
  }: SentBins): CountBinToAudit[] =>
    bins
      ? list<SentBin>(bins.binInfo).map(readBin)
      : list<{ alBin: SentSection }>(sections?.alBinPallets).map(({ alBin }) => readSection(alBin)),
}

interface SentSummary {
  deptNbr: string
  totalOpenCounts: string
  isComplete: string
}

interface SentItem {
  /**
   * The UPC is retyped because it arrives as text and leaves as a number, which drops leading
   * zeros.
   */
  itemInfo: Omit<CountedItemInfo, 'upc'> & { upc: string }
  salesFloorCountDetails?: { salesFloorQty?: string; isCounted?: string; countedTS?: string }
  backRoomCountDetails?: {
    backRoomQty?: string
    isCounted?: string
    countedTS?: string
    auditDetails?: { allBinsAudited?: string; expirationTS?: string }
  }
}

type SentBin = { SGLN: string } & Partial<Record<'aisle' | 'rack' | 'slot', string>>
type SentSection = Record<'sgln' | 'zone' | 'aisle' | 'section', string>

interface SentBins {
  unAuditedBinsList?: { binInfo?: SentBin | SentBin[] }
  unAuditedALBinsList?: { alBinPallets?: { alBin: SentSection } | { alBin: SentSection }[] }
}

/**
 * Details that were not sent default to an empty object, so such an item still gets both halves:
 * the flags are false, the dates undefined, and `qty` is NaN, because parsing '' gives no number.
 * NaN is thus different from a count of 0. A quantity of "2.5" stays 2.5 on the sales floor but
 * becomes 2 in the backroom.
 */
const readItem = ({
  itemInfo,
  salesFloorCountDetails: salesFloor = {},
  backRoomCountDetails: backroom = {},
}: SentItem): ItemCountDetails => ({
  itemInfo: { ...itemInfo, upc: parseInt(itemInfo.upc, 10) },
  salesFloor: {
    qty: parseFloat(salesFloor.salesFloorQty ?? ''),
    isCounted: salesFloor.isCounted === 'true',
    countedTS: dateOf(salesFloor.countedTS),
  },
  backroom: {
    qty: parseInt(backroom.backRoomQty ?? '', 10),
    isCounted: backroom.isCounted === 'true',
    countedTS: dateOf(backroom.countedTS),
    allBinsAudited: backroom.auditDetails?.allBinsAudited === 'true',
    expirationTS: dateOf(backroom.auditDetails?.expirationTS),
  },
})

/**
 * Pads the parts to three digits before they are formatted: aisle "7" becomes "007", while "1234"
 * stays as it is. A part that was not sent stays undefined.
 */
function readBin({ SGLN, aisle, rack, slot }: SentBin): CountBinToAudit {
  const place = { aisle: aisle?.padStart(3, '0'), rack: rack?.padStart(3, '0'), slot: slot?.padStart(3, '0') }
  return { sgln: SGLN, ...place, formatted: formatBinNbrFromObj(place) }
}

const readSection = ({ sgln, zone, aisle, section }: SentSection): CountBinToAudit => ({
  sgln,
  zone,
  aisle,
  section,
  formatted: formatAisleFromObj({ zone, aisle, section }),
})

/**
 * An absent or empty timestamp gives undefined, so `storeTime` is asked only about real text.
 */
const dateOf = (sent?: string) => (sent ? storeTime(sent).toDate() : undefined)
