/*
 * Loads the items whose two counts differ for the task in hand, and sends one chosen quantity per
 * item to settle them. The loaded items go into `differences`, which the page shares with
 * `submit`; names are filled in afterwards, one lookup per item. `submit` first checks the entries
 * locally, then asks whether the task is still to do, and only then sends the counts.
 */
import { shallowReactive } from 'vue'
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { unlogged, useAnswer } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'
import { isStillTrue } from '@/kit/still-true'
import { inPopup, leaveEmpty } from '@/kit/telling'
import { useDifferences } from '../annual-audit/widgets/inv-audit-mismatch-list/differences'
import { nameOfTask, placeOf } from '../common/count-task'
import type { ComparedItemInfo } from '../common/counted-items'
import { isStillToDo, settleAudit } from '../common/hand-in'
import { $invAuditUtil } from '../common/inventory-audit-util.service'
import { leaveWithout } from '../common/refuse'
import { taskInHand } from '../common/task-in-hand'
import { AnnualAuditServices } from '../services/annualAudit.service'

/** Settles fresh items that have two different counts. */
export function FreshAuditCountReviewController(screen: Screen<'freshAuditCountReview'>) {
  const task = taskInHand(screen)
  screen.header(() => ({ title: text('inventoryAudit') }))

  const differences = useDifferences(() => true)
  const loaded = useAnswer(screen, {
    ask: () => unlogged(AnnualAuditServices.GetCountMismatch, placeOf(task)),
    whenAnswered({ items }) {
      // `describe` sets `desc` after the list is shown. The row updates only if that write goes
      // through the reactive wrapper, so the next line loops over `differences.all` and not over
      // `items`.
      differences.all = items.map((item) => shallowReactive(item))
      differences.all.forEach(describe)
      if (!items.length) void leaveEmpty('noCountMismatches')
    },
    whenFailed: leaveWithout(screen, 'errGetMismatch'),
  })
  // Without a task in hand, `taskInHand` returns one with an empty `taskType`. Nothing is
  // requested then, and its own error is the only one to show.
  if (task.taskType) void loaded.ask()

  /** This screen doesn't lock the task, so a colleague may have settled its counts meanwhile. */
  const isToSettle = () =>
    isStillTrue({
      shown: true,
      read: () => isStillToDo({ ...task, taskType: 'RELEASE' }),
      whenNew() {
        if (screen.inFront) void screens.back()
        return text('taskIsDone', { '^^^': nameOfTask(task) })
      },
      whenFailed: inPopup('errGetMismatch'),
    })

  async function submit() {
    if (tellRefusedEntry(screen)) return
    const itemData = differences.all.map((item) => ({
      gtin: item.gtin,
      quantity: differences.chosenCount(item, 'financialCount')!,
    }))
    // Compares with undefined because 0 is a valid count. One item without a choice holds back the
    // whole submission.
    if (itemData.some(({ quantity }) => quantity === undefined))
      return $kvToastr.error(text('chooseForAllItems'), 1000)
    if (!(await isToSettle())) return
    const counts = { ...placeOf(task), itemData }
    const change = () => settleAudit(task, () => unlogged(AnnualAuditServices.SubmitMismatch, counts))
    const words = repeatable(task.locationName ?? text('inventoryAudit'))
    // After a failure the screen stays open with its choices, so the associate can submit again.
    if (!(await succeeds(words, change, inPopup('errSubmitMismatch'), { canCancel: false }))) return
    if (screen.inFront) void screens.back()
    $kvToastr.success(text('mismatchSubmitSuccess'), 2000)
  }

  return { differences, submit }
}

/** Adds the item's name. The associate can already work with the list meanwhile, and also if the lookup fails. */
async function describe(item: ComparedItemInfo) {
  // The item's GTIN includes its check digit, but this lookup takes the number without it.
  const upc = $invAuditUtil.removeCheckDigit(item.gtin)
  // Nobody awaits `describe`, so a failure has to end here. The item then simply keeps an
  // undefined `desc`.
  const found = await unlogged(PickingServicesPublic.GetOruItemInfoForUPC, { upc }).catch(() => undefined)
  item.desc = found?.oruItemInfo.description
}
