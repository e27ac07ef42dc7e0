/*
 * Turns the back end's counts of pending price changes, sent as texts, into summaries by
 * department and by aisle. Both methods bring one entry or several into a list and pass its counts
 * through the same helper, which makes numbers of them. The parser behind that helper also serves
 * the adapter for activities.
 */
import { list } from '@/back-end/adapters/base'

/** The number of pending price changes, and how many of them are late. */
interface Waiting {
  pending: number
  late: number
}

export interface DepartmentEntry extends Waiting {
  deptNbr: string
  deptName?: string
}

export interface DepartmentSummary {
  /** The total of all departments. */
  total: number
  departments: DepartmentEntry[]
}

export interface AisleEntry extends Waiting {
  zone: string
  aisle: string
}

export interface AisleSummary {
  aisles: AisleEntry[]
  /** The price changes of items that have no place on the sales floor. */
  unlocated: Waiting
}

interface SentCount {
  pendingExceptionCount?: string
  pendingLateExceptionCount?: string
}

interface SentDepartment extends SentCount {
  deptNbr: string
  deptName?: string
}

/**
 * Each entry of the zone list stands for one aisle: its own id names the zone, the nested id the
 * aisle.
 */
interface SentAisle {
  id: string
  aisle: { id: string }
  exceptionCount?: SentCount
}

export const PriceChangesLocationsAdapter = {
  adaptPriceChangesDepartments(reply: {
    totalDeptPendingExceptions?: string
    deptExceptionSummaryList?: { deptExceptionSummary?: SentDepartment | SentDepartment[] }
  }): DepartmentSummary {
    // The total is read from the reply rather than summed, so it can differ from the sum of the
    // entries.
    const departments = list<SentDepartment>(reply.deptExceptionSummaryList?.deptExceptionSummary)
    return {
      total: wholeNumber(reply.totalDeptPendingExceptions),
      departments: departments.map(({ deptNbr, deptName, ...count }) => ({
        deptNbr,
        deptName,
        ...waiting(count),
      })),
    }
  },

  adaptPriceChangesAisles(reply: {
    exceptionSummaryByAisleLocation?: {
      salesFloor?: { zone?: SentAisle | SentAisle[] }
      unLocatedExceptionCount?: SentCount
    }
  }): AisleSummary {
    // Only a missing key is an error. A key without a value passes and gives zero unlocated
    // changes.
    if (!('exceptionSummaryByAisleLocation' in reply)) throw new Error('the reply lacks the aisles')
    const { salesFloor, unLocatedExceptionCount } = reply.exceptionSummaryByAisleLocation ?? {}
    return {
      aisles: list<SentAisle>(salesFloor?.zone).map(({ id, aisle, exceptionCount }) => ({
        zone: id,
        aisle: aisle.id,
        ...waiting(exceptionCount),
      })),
      unlocated: waiting(unLocatedExceptionCount),
    }
  },
}

/**
 * The default covers an aisle without counts, which gets zero for both. A pending count of "12"
 * without a late count gives 12 and 0.
 */
const waiting = ({ pendingExceptionCount, pendingLateExceptionCount }: SentCount = {}): Waiting => ({
  pending: wholeNumber(pendingExceptionCount),
  late: wholeNumber(pendingLateExceptionCount),
})

/** A missing number counts as zero. */
export const wholeNumber = (sent?: string) => parseInt(sent ?? '', 10) || 0
