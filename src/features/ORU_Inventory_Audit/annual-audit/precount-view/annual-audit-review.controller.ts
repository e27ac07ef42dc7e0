/*
 * Compares a precount with its audit and submits one count for each item. The items come with the
 * screen's parameters, are cut to whole numbers and go into `differences`, where the associate
 * chooses a side. Items added during the audit need no choice, as they have a single count. After
 * the submission the label is printed, then the task is finished. Leaving instead runs the undo
 * step, which takes back the audit.
 */
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { placeOf } from '../../common/count-task'
import type { ComparedItemInfo } from '../../common/counted-items'
import { isStillToDo, settleAudit } from '../../common/hand-in'
import { $invAuditUtil } from '../../common/inventory-audit-util.service'
import { $invAuditPrint, printAction } from '../../common/inventory-print.service'
import { loggedInAudit } from '../../common/logged-in-audit'
import { precountLabel } from '../../common/precount-label'
import { leaveWithout, refuseInPopup } from '../../common/refuse'
import { logRenderTime } from '../../common/render-time'
import { taskInHand } from '../../common/task-in-hand'
import type { Count } from '../../services/adapters/annualAudit-adapter.service'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import { useDifferences } from '../widgets/inv-audit-mismatch-list/differences'
import { takeBackAudit } from './audited-precount'
import { useHeldTask } from './counting-items/held-task'
import { useStillHeld } from './counting-items/still-held'
import { settled, settling } from './settling-counts/settling'

/** Settles a precount for which the audit has found different counts. */
export function AnnualAuditReviewController(screen: Screen<'annualAuditReview'>) {
  const { view = 'audit', mismatch, barcode } = screen.params
  const task = taskInHand(screen)

  screen.header(() => ({
    title: text('preCountMismatchTxt'),
    back: () => void held.lead(),
    actions: [printAction()],
  }))
  logRenderTime(screen, 'Mismatch', view)

  // With a task but no differences passed in, there is nothing to compare, so the screen leaves as
  // soon as it is entered.
  if (task.taskType && !mismatch) screen.onEntered(leaveWithout(screen, 'errGetMismatch'))
  const differences = useDifferences((item) => !isAdded(item))
  // The counts are cut before they are shown, so the associate chooses between the same numbers
  // that are sent.
  differences.all = (mismatch?.items ?? []).map(inWholeNumbers)

  const held = useHeldTask(screen, task, {
    hasStarted: () => differences.all.length > 0,
    undo: (wasSent) => takeBackAudit(task, wasSent),
  })

  // The audit itself is recorded already. Only its differences are still to be settled.
  const isStillHeld = useStillHeld(task, () => isStillToDo({ ...task, taskType: 'RELEASE' }))

  // Unlike a tag's evaluation, this sends every item. An added one goes with its audit count, any
  // other with the chosen count, so each of those needs a choice before this runs.
  async function submit() {
    if (!(await isStillHeld())) return
    const counts = {
      ...placeOf(task),
      itemData: differences.all.map((item) =>
        settled(item, isAdded(item) ? item.second.inventoryCount! : differences.chosenCount(item)!),
      ),
    }
    const change = () => settleAudit(task, () => loggedInAudit(AnnualAuditServices.SubmitMismatch, counts))
    return held.submit(change, () => void refuseInPopup('errSubmitMismatch'), complete)
  }

  async function complete() {
    // An item without a UPC gets it from its GTIN, less the check digit.
    const upcs = differences.all.map(({ upc, gtin }) => upc ?? $invAuditUtil.removeCheckDigit(gtin))
    // Printing is awaited before the task is finished, because the label is made from that task.
    await $invAuditPrint.printOnceLinked(precountLabel('AUDIT', task, barcode ?? {}, upcs))
    await held.finish()
    $kvToastr.success(text('mismatchSubmitSuccess'), 2000)
  }

  // `||` replaces an empty name as well as a missing one, so each column has a heading.
  const names = {
    first: mismatch?.counted || text('precountTxt'),
    second: mismatch?.audited || text('audit'),
  }
  return { ...settling(task, 'audit', differences, () => names), choose: differences.toggle, submit }
}

/** Whether the associate added the item during the audit. Such an item has only one count. */
const isAdded = ({ autoAdded }: ComparedItemInfo) => autoAdded === 'N'

/** Counts are sent without decimals. */
const inWholeNumbers = (item: ComparedItemInfo): ComparedItemInfo => ({
  ...item,
  first: whole(item.first),
  second: whole(item.second),
})

/**
 * 12.7 becomes 12 and -0.5 becomes 0. The `&&` passes on a missing count as undefined, where
 * Math.trunc alone would give NaN. The financial count keeps its decimals.
 */
const whole = ({ inventoryCount, financialCount }: Count): Count => ({
  inventoryCount: inventoryCount && Math.trunc(inventoryCount),
  financialCount,
})
