import type { AuditCounts } from '../../services/adapters/overstockAudit-adapter.service'
import { $stockStatusService } from './stock-status-service'

/** Which results are meant: of which day, and of which departments; none stands for all. */
export interface WantedResults {
  deptNbrs: readonly string[]
  start: string
  end: string
}

export interface ResultRow {
  title: string
  /** It stands over those that follow. */
  isPrimary?: boolean
  itemsScanned: number
  itemsAudited: number
  /** In the order of the legend. */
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
