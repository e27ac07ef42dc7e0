import type { PlaceName } from '@/core/screens/place'
import type { TextKey } from '@/core/text'
import { mayDo, type AuditTaskName } from '../../../common/audit-tasks'
import { openAuditScreen } from '../../../common/render-time'

/**
 * The text of a menu entry, the task that the associate must be allowed to do (if any), and the screen that opens.
 */
type Row = [name: TextKey, task: AuditTaskName | undefined, state: PlaceName, view?: string]

const myTasks: Row[] = [
  ['assignCountTxt', 'assignPrecount', 'annualSelectPrecount'],
  ['countTxt', 'precount', 'annualAuditFixtures', 'count'],
  ['auditpreCountTxt', 'precountAudit', 'annualAuditFixtures', 'audit'],
  ['recount', 'recount', 'annualAuditDepartment', 'recount'],
  ['itemsMissedToCount', 'itemsMissedToCount', 'annualAuditDepartment', 'itemsMissedToCount'],
  ['recountDiscrepancy', 'recountDiscrepancy', 'annualAuditDepartment', 'recountDesc'],
]

const reporting: Row[] = [
  ['invPrep', 'inventoryPrep', 'annualAuditInventoryPrep'],
  ['counterSummaryTxt', 'counterSummary', 'annualAuditCounterSummary', 'counterSummary'],
  ['inventoryStatusTxt', 'inventoryStatus', 'annualAuditMAPM', 'inventoryStatus'],
  ['reprintLabelTxt', undefined, 'annualAuditReprintScan', 'count'],
]

/** The tasks that the associate may do in this phase of the inventory, by heading. */
export const taskMenu = () =>
  [
    { heading: 'myTasksTxt' as const, entries: entriesOf(myTasks) },
    { heading: 'reportingTxt' as const, entries: entriesOf(reporting) },
  ].filter(({ entries }) => entries.length)

const entriesOf = (rows: Row[]) =>
  rows
    .filter(([, task]) => !task || mayDo(task))
    .map(([name, , state, view]) => ({
      name,
      open: () => void openAuditScreen(state, view ? { view, state: 'ANNUAL' } : {}),
    }))
