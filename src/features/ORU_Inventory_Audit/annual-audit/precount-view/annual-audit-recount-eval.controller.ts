/*
 * Lets the associate choose between two counts for each item of a tag and submits the result. The
 * loaded items go into `differences`, which holds the choices; `loaded.answer` stays as the base
 * for telling which counts were corrected. `choose` sends a tap down one of three paths, and
 * `submit` turns the choices into quantities with `evaluated`. A successful submission ends the
 * hold on the task before the screen is left.
 */
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { leaveEmpty } from '@/kit/telling'
import { placeOf } from '../../common/count-task'
import type { ComparedItemInfo } from '../../common/counted-items'
import { handIn } from '../../common/hand-in'
import { InvAudit } from '../../common/inventory-audit.constant'
import { printAction } from '../../common/inventory-print.service'
import { loggedInAudit } from '../../common/logged-in-audit'
import { leaveWithout, refuseInPopup } from '../../common/refuse'
import { logRenderTime } from '../../common/render-time'
import { taskInHand } from '../../common/task-in-hand'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import { useDifferences, type Side } from '../widgets/inv-audit-mismatch-list/differences'
import { useHeldTask } from './counting-items/held-task'
import { recountedItems } from './counting-items/listed-items'
import { useStillHeld } from './counting-items/still-held'
import { countersOf } from './details-texts'
import { settled, settling } from './settling-counts/settling'
import { askForReason } from './settling-counts/store-count-reason'

/** Settles a tag for which the counting service and the store have different counts. */
export function AnnualAuditRecountEvalController(screen: Screen<'annualAuditRecountEval'>) {
  const task = taskInHand(screen)

  screen.header(() => ({
    title: text('recountDiscrepancy'),
    back: () => void held.lead(),
    actions: [printAction()],
  }))
  logRenderTime(screen, 'MismatchScreen', screen.params.view)

  // `isToSettle` decides which items need a choice. The same test picks the items to send, so the
  // two can't drift apart.
  const differences = useDifferences(isToSettle)
  const held = useHeldTask(screen, task, {
    hasStarted: () => differences.all.length > 0,
    question: 'leaveConfirmMsg2',
  })

  const loaded = useAnswer(screen, {
    ask: () => recountedItems(task, 'RECOUNTRELEASE'),
    // A tag without any items has nothing to settle. The associate is told so and the task is
    // given up.
    whenAnswered(items) {
      differences.all = items
      if (!items.length) void leaveEmpty('noCountMismatches', held.giveUp)
    },
    whenFailed: leaveWithout(screen, 'errGetMismatch', held.giveUp),
  })
  if (task.taskType) void loaded.ask()

  /** The names of the two counts: the service, and the associate who counted for the store, if known. */
  function counters() {
    const { first, second } = countersOf(task)
    // The first mismatch that names a counter supplies the name for the whole column. If there is
    // none, the name from the task is used.
    const counted = differences.all.find(({ type, countedBy }) => type === 'Mismatch' && countedBy)
    return { first, second: counted?.countedBy ?? second }
  }

  // The service's count is toggled directly. The store's count is taken at once for a K recount,
  // but needs a reason for any other.
  function choose(item: ComparedItemInfo, side: Side) {
    if (side === 'first') differences.toggle(item, side)
    else if (task.isKRecount) differences.choose(item, side)
    else void chooseStoreCount(item)
  }

  // There are three outcomes: an answer with a reason chooses the store's count, an answer without
  // one drops that choice, and no answer leaves everything as it was.
  async function chooseStoreCount(item: ComparedItemInfo) {
    const answer = await askForReason(item)
    if (answer?.reason) differences.choose(item, 'second', { reason: answer.reason })
    else if (answer) differences.drop(item, 'second')
  }

  const isStillHeld = useStillHeld(task)

  async function submit() {
    if (!(await isStillHeld())) return
    // Items that need no choice and weren't corrected are left out. An added item isn't found in
    // the loaded answer, so its count is compared with undefined and it is sent as well.
    const counts = {
      ...placeOf(task),
      itemData: differences.all.filter((item) => isToSettle(item) || isCorrected(item)).map(evaluated),
    }
    const change = () => handIn(task, () => loggedInAudit(AnnualAuditServices.SubmitRecountMismatch, counts))
    return held.submit(change, () => void refuseInPopup('errSubmitMismatch'), complete)
  }

  async function complete() {
    // The back end has ended the task, and its lock with it.
    held.end()
    // The screen is left first, so the message appears on the screen that follows.
    await held.lead()
    $kvToastr.success(text('mismatchSubmitSuccess'), 5000)
  }

  /** Whether the associate has corrected the item's count, or added the item. */
  const isCorrected = ({ gtin, second }: ComparedItemInfo) =>
    loaded.answer!.find((item) => item.gtin === gtin)?.second.inventoryCount !== second.inventoryCount

  function evaluated(item: ComparedItemInfo) {
    // An item to settle takes the chosen count, which must exist by now: `submit` relies on every
    // difference having a choice. Any other item takes its second count, which is where
    // corrections are kept.
    const quantity = isToSettle(item) ? differences.chosenCount(item)! : item.second.inventoryCount!
    // Only a store count that was chosen with a reason has one. For the rest an empty code is
    // sent.
    const reason = differences.choiceOf(item)?.reason
    return {
      ...settled(item, quantity),
      reasonCode: reason ? InvAudit.VoidStatus[reason] : '',
      upcDeptNbr: item.upcDeptNbr || 0,
      price: item.price || '0',
    }
  }

  // `counters` is passed as a function because the counter's name may come with the items, which
  // load later.
  return { ...settling(task, 'recountDesc', differences, counters), choose, submit }
}

/**
 * Both conditions must hold. A mismatch from another type of task needs no choice here.
 */
const isToSettle = ({ type, taskType }: ComparedItemInfo) =>
  type === 'Mismatch' && taskType === 'RECOUNTRELEASE'
