/*
 * Takes the count of one missed item and the number of the nearest tag, and hands them in with the
 * task. The looked-up item fills `row`, while `tag` and `field` hold what the associate types and
 * where. From these three come the instruction, the warning about the tag and the two ways to
 * submit. After a successful submission `complete` ends the hold on the task and then leaves the
 * screen.
 */
import { computed, reactive, ref, shallowRef } from 'vue'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, type TextKey } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { refusalOf } from '../../common/audit-refusal'
import { countTask, type CountTaskLocation } from '../../common/count-task'
import { handIn } from '../../common/hand-in'
import { $invAuditScanItem } from '../../common/inventory-audit-scan-item.service'
import { $invAuditUtil } from '../../common/inventory-audit-util.service'
import { printAction } from '../../common/inventory-print.service'
import type { AuditItemRecord } from '../../common/item-lookup/audit-item'
import { loggedInAudit } from '../../common/logged-in-audit'
import { refuseInPopup } from '../../common/refuse'
import { logRenderTime } from '../../common/render-time'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import { countOf, newRow, type ItemRow } from '../widgets/inv-audit-list/item-row'
import { useHeldTask } from './counting-items/held-task'
import { useStillHeld } from './counting-items/still-held'

const steps: TextKey[] = ['enterCountQty', 'enterNearestTag', 'clickSubmitText']

/** Counts an item that nobody has counted, and asks for the nearest tag. */
export function AnnualAuditNotCountedController(screen: Screen<'annualAuditNotCounted'>) {
  // Without a task in hand, an empty one lets the set-up finish. Its GTIN becomes 0, so the lookup
  // is skipped and the handler for entering the screen leaves again.
  const task: CountTaskLocation = countTask.get() ?? reactive({ fixtureType: '', taskType: '' })
  const { gtin = 0, fixtureType, departmentId } = task
  const upc = $invAuditUtil.removeCheckDigit(gtin)

  screen.header(() => ({
    title: text('itemsMissedToCount'),
    // `held` is declared further down, so it may be read only when the button is tapped.
    back: () => void held.lead(),
    actions: [printAction()],
  }))
  logRenderTime(screen, 'Counting', screen.params.view)

  const row = shallowRef<ItemRow>()
  const tag = ref('')
  // As long as the row isn't there, its count is taken as empty. A typed tag alone is enough to
  // count as started.
  const hasStarted = () => !!tag.value || (row.value?.count ?? '') !== ''
  const held = useHeldTask(screen, task, { hasStarted, lasts: task.lock?.lasts })
  const show = (item?: AuditItemRecord) => {
    // A GTIN of exactly seven digits that starts with 70, such as 7012345, gets a fixed
    // description if the lookup has none.
    const desc = item?.desc ?? (/^70\d{5}$/.test(String(gtin)) ? text('70TypeTxt') : undefined)
    // The order matters: the item's own fields replace `upc`, and `desc` comes last so that the
    // item can't overwrite the fallback.
    row.value = newRow({ upc, ...item, desc })
  }
  const lookup = useAnswer(screen, {
    ask: () => $invAuditScanItem.getItemInfo([upc], { hasToShowUpcOnFailure: true, isAutoAdded: 'Y' }),
    whenAnswered: ([item]) => show(item),
    // The item can be counted without its description.
    whenFailed: () => void show(),
  })
  if (gtin) void lookup.ask()

  // The popup has to be closed before the task is given up, so that the associate learns why the
  // screen goes away.
  screen.onEntered(async () => {
    if (gtin) return
    await refuseInPopup('errUnableToGetValidUpc')
    void held.giveUp()
  })

  const field = ref<'count' | 'tag'>('count')
  // One to four digits above zero make a tag. '42' and '0042' pass, but '0000' and '12345' don't.
  const hasTag = computed(() => /^\d{1,4}$/.test(tag.value) && Number(tag.value) > 0)
  const hasCount = computed(() => !!row.value && countOf(row.value) !== undefined)
  // In the count field the step is 1. In the tag field it is 2 while the tag is empty and 3 once
  // something is typed. `instruction` uses step - 1 as the index into `steps`.
  const step = computed(() => (field.value === 'count' ? 1 : tag.value ? 3 : 2))

  const isStillHeld = useStillHeld(task)

  async function submit() {
    if (!(await isStillHeld())) return
    // The `!` marks rely on a valid count, which both `canSubmit` and `canSubmitWithoutTag`
    // require. The tag '0042' is sent as '42', and a tag that doesn't pass is sent as null.
    const counted = {
      gtin,
      quantity: countOf(row.value!)!,
      tag: hasTag.value ? String(Number(tag.value)) : null,
      departmentId: String(departmentId),
      fixtureType,
    }
    const change = () => handIn(task, () => loggedInAudit(AnnualAuditServices.ItemMissedRecounted, counted))
    return held.submit(change, explain, complete)
  }

  function complete() {
    $kvToastr.success(text('mismatchSubmitSuccess'), 5000)
    // The back end has ended the task, and its lock with it.
    held.end()
    return held.lead()
  }

  // With a valid count exactly one of the two submit flags is true: `canSubmit` for a tag such as
  // '42', `canSubmitWithoutTag` for an empty one.
  return {
    row,
    tag,
    field,
    isWrongTag: computed(() => tag.value !== '' && !hasTag.value),
    instruction: computed(() => `${step.value}. ${text(steps[step.value - 1]!)}`),
    places: computed(() => placesOf(row.value?.item)),
    canSubmit: computed(() => hasCount.value && hasTag.value),
    canSubmitWithoutTag: computed(() => hasCount.value && !hasTag.value),
    submit,
    showCrossReferences: () => $stateLoader.go('items-in-xref', { itemNbr: row.value!.item.itemNbr }),
  }
}

/**
 * Only the refusal code '011' leads to the message about the tag. Any other failure gets the
 * general one.
 */
const explain = (failure: unknown) =>
  void refuseInPopup(refusalOf(failure).code === '011' ? 'errInvalidTag' : 'errItemNotCountedSubmit')

/** The places where the item may also stand. */
const placesOf = ({ locations = [] }: Pick<AuditItemRecord, 'locations'> = {}) => [
  ...new Set(
    locations.flatMap(({ aisleLocation, modulars }) =>
      modulars.map(({ modular }) => `${aisleLocation} ${modular}`),
    ),
  ),
]
