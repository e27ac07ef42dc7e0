/*
 * Lists the audit tasks of one department and opens the counting screen for the row that the
 * associate picks. One read function serves both the list and takeListed, whose result decides
 * whether the picked row is opened. The screen is left when the list turns out empty.
 */
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { countTask } from '../../common/count-task'
import { $invAuditLockOut } from '../../common/inventory-audit-lock-out.service'
import { loggedInAudit } from '../../common/logged-in-audit'
import { logRenderTime, openAuditScreen } from '../../common/render-time'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import { takeListed, taskOf, type ListedTask } from './choosing-a-place/listed-task'

/** The precounts of a department that are to be audited. */
export function AnnualAuditCountAuditController(screen: Screen<'annualAuditCountAudit'>) {
  const { dept = '', deptDesc = '', view = 'audit', state = 'ANNUAL' } = screen.params

  screen.header(() => ({ title: text('annualInventoryTxt') }))
  logRenderTime(screen, 'Audit', 'audit')

  const read = async () =>
    (await loggedInAudit(AnnualAuditServices.GetLocationCount, { taskType: 'AUDIT', deptNbr: dept })).tasks
  const audits = useAnswer(screen, {
    ask: read,
    whyFailed: 'errGetInvCounts',
    whenAnswered: (tasks) => void (tasks.length || screens.back()),
  })
  // Runs at each entry, also on the way back from a count, so the task of an earlier choice is not
  // left behind.
  screen.onEntered(countTask.remove)
  $invAuditLockOut.askOnVisit(screen, audits.ask)

  async function start(row: ListedTask) {
    // The department's description comes from the screen's parameters. The task type is spread in
    // last and so wins over one that taskOf may set.
    const task = { ...taskOf({ ...row, deptDesc }), taskType: 'AUDIT' }
    if (await takeListed(task, row, read, audits.ask))
      void openAuditScreen('annualAuditScanItem', { state, view })
  }

  return { deptDesc, audits, start }
}
