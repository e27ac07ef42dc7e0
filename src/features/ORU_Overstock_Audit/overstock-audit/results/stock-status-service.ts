import { StockStatus } from './stock-status'

const entries = [StockStatus.fit, StockStatus.mod, StockStatus.other]

/** The colour of an empty chart. Our screens hide such a chart. */
const NO_CHART = '#e6e6e6'

interface Department {
  number: string
  desc: string
}

interface Pick {
  nbr: string
  numPicks: string | number
}

export const $stockStatusService = {
  /** The number of items for each result, in the order of `StockStatus`. */
  setChartData: (audit?: { resultAuditCounts?: Record<string, number> }): number[] =>
    audit?.resultAuditCounts ? entries.map(({ code }) => audit.resultAuditCounts![code] ?? 0) : [],

  getColors: (counts: readonly number[]): string[] =>
    counts.some((count) => count !== 0) ? entries.map(({ color }) => color) : [NO_CHART],

  auditCodeList: (): number[] => entries.map(({ code }) => code),

  /** The departments for the filter. If `picks` is given, only those with picks, and their number. */
  filterListFromDeptNames(
    departments: Record<string, Department> | readonly Department[],
    picks?: readonly Pick[],
  ) {
    const all: Department[] = Object.values(departments)
    if (!picks) return all.map(({ number, desc }) => ({ nbr: number, desc, numPicks: '' as string | number }))
    return all.flatMap(({ number, desc }) => {
      const pick = picks.find(({ nbr }) => nbr === number)
      return pick ? [{ nbr: number, desc: `${number} ${desc}`, numPicks: pick.numPicks }] : []
    })
  },

  wordWrap: (value: string, length: number) => value.slice(0, length),
}
