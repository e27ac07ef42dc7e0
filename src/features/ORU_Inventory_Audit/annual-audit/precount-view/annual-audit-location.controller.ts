/*
 * Shows the tasks left in a department on inventory day and opens the screen for the one that is
 * tapped or scanned. `dayView` turns the view into the type of task, the title and the screen to
 * open. Both ways of choosing end in `choose`, which takes the task before it opens anything. For
 * missed items the list also starts a second, quiet question for their names.
 */
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { countTask, type CountTaskLocation } from '../../common/count-task'
import { $invAuditUtil } from '../../common/inventory-audit-util.service'
import { $invAuditLockOut } from '../../common/inventory-audit-lock-out.service'
import { printAction } from '../../common/inventory-print.service'
import { leaveWithout, refuse } from '../../common/refuse'
import { logRenderTime, openAuditScreen } from '../../common/render-time'
import type { MissedItem } from '../../services/adapters/audit-task'
import { recountOf, takeListed, type ListedTask } from './choosing-a-place/listed-task'
import { dayTasks, namesOf, withZones } from './inventory-day/day-rows'
import { dayView } from './inventory-day/day-views'

/** The work left in a department on inventory day: tags to recount or to settle, or items that nobody counted. */
export function AnnualAuditLocationController(screen: Screen<'annualAuditLocation'>) {
  const { dept = '', deptDesc = '', view = 'recount', state = 'ANNUAL' } = screen.params
  const { taskType, title, opens } = dayView(view)
  const isMissed = taskType === 'MISSEDITEM'
  const isRecount = taskType === 'RECOUNT'

  screen.header(() => ({ title: text(title), actions: [printAction()] }))
  logRenderTime(screen, 'Location', view)

  // `takeListed` gets this plain reading of the tasks. The zones are added only to the rows on the
  // screen.
  const read = () => dayTasks(taskType, dept)
  const rows = useAnswer(screen, {
    ask: async () => withZones(await read()),
    // An empty list means that no work is left here, so the screen goes back by itself.
    whenAnswered(found) {
      if (!found.length) void screens.back()
      else if (isMissed) void names.ask(found as MissedItem[])
    },
    whenFailed: leaveWithout(screen, isMissed ? 'errItemsMissed' : 'errLocation'),
  })
  /** The names load after the list. The associate can choose an item before they arrive. */
  const names = useAnswer(screen, { ask: namesOf, isQuiet: true })
  // Entering the screen drops the task of an earlier choice, so that it isn't mistaken for a new
  // one.
  screen.onEntered(countTask.remove)
  $invAuditLockOut.askOnVisit(screen, rows.ask)

  // A row without a department gets the one of the screen. The GTIN and the type 'ITEMMISS' are
  // added only for missed items.
  const taskIn = (row: ListedTask): CountTaskLocation => ({
    ...recountOf({ ...row, departmentId: row.departmentId ?? dept, deptDesc }),
    taskType,
    userId: row.lastChangeUserId,
    ...(isMissed && { type: 'ITEMMISS', gtin: row.gtin }),
  })

  async function choose(row: ListedTask) {
    // A view that has no screen to open stops before the task is taken. Otherwise the associate
    // would hold a task without a way to work on it.
    if (!opens || !(await takeListed(taskIn(row), row, read, rows.ask))) return
    if (row.activeUser && isRecount) refuse('cannotAccessBecauseActiveUser', '', 5000)
    void openAuditScreen(opens, { view, state })
  }

  screen.on('scanned', (scanned = '') => {
    if (!scanned) return
    const isPrecount = scanned.startsWith('IA')
    const tag = $invAuditUtil.formatTag(scanned)
    // Missed items have no tag to scan, so each scan on their list is refused.
    const tags = isMissed ? [] : (rows.answer ?? [])
    // A scan that starts with 'IA' must equal a barcode exactly. Any other is compared as a
    // number, so the location '0042' matches tag 42.
    const row = tags.find(({ barcodeId, location }) =>
      isPrecount ? barcodeId === scanned : Number(location) === tag,
    )
    if (row) void choose(row)
    else refuse(isPrecount ? 'noRecountsFoundTagBarcode' : 'noRecountsFoundTag', scanned, 5000)
  })

  return {
    heading: taskType === 'RECOUNTRELEASE' ? text('MapmTag') : deptDesc,
    isMissed,
    isRecount,
    rows,
    choose,
    // The names are looked up by the GTIN without its check digit. Until they arrive, this gives
    // undefined.
    nameOf: ({ gtin = 0 }: ListedTask) => names.answer?.get($invAuditUtil.removeCheckDigit(gtin)),
  }
}
