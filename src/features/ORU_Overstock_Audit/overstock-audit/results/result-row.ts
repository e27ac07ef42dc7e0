import type { AuditCounts } from '../../services/adapters/overstockAudit-adapter.service'
import { $stockStatusService } from './stock-status-service'

/** The day and the departments of the wanted results. An empty list means all departments. */
export interface WantedResults {
  deptNbrs: readonly string[]
  start: string
  end: string
}

export interface ResultRow {
  title: string
  /** Whether this row is the heading of the rows below it. */
  isPrimary?: boolean
  itemsScanned: number
  itemsAudited: number
  /** One number for each result, in the order of the legend. */
  chartData: number[]
  open: () => void
}

export const resultRow = (
  title: string,
  { totalItemsScanned, totalItemsAudited, resultAuditCounts }: AuditCounts,
  look: Pick<ResultRow, 'isPrimary' | 'open'>,
): ResultRow => ({
  title,
  itemsScanned: totalItemsScanned,
  itemsAudited: totalItemsAudited,
  chartData: $stockStatusService.setChartData({ resultAuditCounts }),
  ...look,
})
