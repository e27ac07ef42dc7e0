import { shallowReactive } from 'vue'
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { succeeds, unlogged, useAnswer } from '@/kit/ask-back-end'
import { inPopup } from '@/kit/telling'
import type { Side } from '../annual-audit/widgets/inv-audit-mismatch-list/differences'
import { placeOf } from '../common/count-task'
import type { CountedItem } from '../common/counted-items'
import { $invAuditUtil } from '../common/inventory-audit-util.service'
import { leaveWithout } from '../common/refuse'
import { taskInHand } from '../common/task-in-hand'
import { AnnualAuditServices } from '../services/annualAudit.service'

interface FreshRow {
  item: CountedItem
  /** The count that holds: one of the two, or a new one. */
  choice?: Side | 'new'
  newCount?: ShownQuantity
}

/** Settles where two counts of fresh items differ. */
export function FreshAuditCountReviewController(screen: Screen<'freshAuditCountReview'>) {
  const task = taskInHand(screen)
  screen.header(() => ({ title: text('inventoryAudit') }))

  const rows = useAnswer(screen, {
    async ask() {
      const { items } = await unlogged(AnnualAuditServices.GetCountMismatch, placeOf(task))
      return items.map((item): FreshRow => shallowReactive({ item, newCount: 1 }))
    },
    whenAnswered(found) {
      found.forEach(describe)
      if (found.length) return
      $kvToastr.success(text('noCountMismatches'), 2000)
      void screens.back()
    },
    whenFailed: leaveWithout(screen, 'errGetMismatch'),
  })
  if (task.taskType) void rows.ask()

  async function submit() {
    const itemData = rows.answer!.map((row) => ({ gtin: row.item.gtin, quantity: countOf(row)! }))
    if (itemData.some(({ quantity }) => quantity === undefined))
      return $kvToastr.success(text('chooseForAllItems'), 1000)
    const change = unlogged(AnnualAuditServices.SubmitMismatch, { ...placeOf(task), itemData })
    if (!(await succeeds(change, inPopup('errSubmitMismatch'), { canCancel: false }))) return
    if (screen.inFront) void screens.back()
    $kvToastr.success(text('mismatchSubmitSuccess'), 2000)
  }

  return {
    rows,
    /** A second tap takes the choice back. */
    choose: (row: FreshRow, choice: FreshRow['choice']) =>
      (row.choice = row.choice === choice ? undefined : choice),
    submit,
  }
}

/** The list can be worked before an item has its name, and without it. */
async function describe(row: FreshRow) {
  const upc = $invAuditUtil.removeCheckDigit(row.item.gtin)
  const found = await unlogged(PickingServicesPublic.GetOruItemInfoForUPC, { upc }).catch(() => undefined)
  row.item = { ...row.item, desc: found?.oruItemInfo.description }
}

function countOf({ item, choice, newCount }: FreshRow): number | undefined {
  if (choice === 'new') return quantityOf(newCount)
  return choice && item[choice].financialCount
}
