/*
 * Shows what was counted under a label and saves corrections to it. `rows` is the shared state:
 * the answer fills it, scans search it, the check before saving or deleting can replace it through
 * `show`, and `leave` empties it. Saving settles the rows, checks them against the back end, sends
 * the corrected ones and leaves only on success. Without a label nothing is asked for, and the
 * screen tells so and leaves once it has been entered.
 */
import { computed, shallowRef } from 'vue'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { loggedTogether, useAnswer } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { tellAndLeave } from '@/kit/telling'
import { upcOf } from '@/shared/items/typed-number'
import { askToExit } from '../../common/ask-to-exit'
import { printAction } from '../../common/inventory-print.service'
import { forgetItemsOnceLeft } from '../../common/item-data-cache.service'
import { SECTION } from '../../common/logged-in-audit'
import { refuse, refuseInPopup } from '../../common/refuse'
import { logRenderTime } from '../../common/render-time'
import { displayOfFixture } from '../../common/tag-location'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import { useLocating } from '../widgets/inv-audit-discrepancy-edit/locating'
import { findRow } from '../widgets/inv-audit-discrepancy-edit/rows'
import { countOf, isWrong, newRow, refuseCount, settle } from '../widgets/inv-audit-list/item-row'
import { correctionOf, isCorrected, type PrepRow } from '../widgets/inv-audit-prep/prep-rows'
import { useDeletion } from './following-precounts/deletion'
import { contentOf, nameOfLabel, precountOf } from './following-precounts/label-content'
import { reprint } from './following-precounts/reprint'
import { isStillCounted } from './following-precounts/still-counted'

/**
 * The items that were counted under a precount's label. The associate can correct the counts, delete the precount or
 * print its label again.
 */
export function AnnualAuditPrepStatusController(screen: Screen<'annualAuditPrepStatus'>) {
  const { view, label } = screen.params
  // A shallowRef notices only that the array is replaced. A changed list must therefore be
  // assigned as a whole and not pushed to.
  const rows = shallowRef<readonly PrepRow[]>([])
  const precount = precountOf(label)
  const display = displayOfFixture(precount.fixtureType)

  const reprintThis = {
    desc: text('reprintThisTxt'),
    // The UPCs are collected at the moment of the tap, so the label matches the rows as they are
    // then.
    onTap: () =>
      void reprint(
        label!,
        rows.value.map(({ item }) => item.upc),
      ),
  }
  screen.header(() => ({
    title: text('precountDetail'),
    actions: [printAction(view === 'prep' ? reprintThis : undefined)],
  }))
  logRenderTime(screen, 'Precount Details', view)
  forgetItemsOnceLeft(screen)

  const content = useAnswer(screen, {
    ask: () => contentOf(label!),
    whyFailed: 'errUnableToGetPrecount',
    whenAnswered: ({ items }) => (rows.value = items.map((item) => newRow(item, item.inventoryCount))),
  })
  if (label) void content.ask()
  screen.onEntered(() => {
    if (!label) void tellAndLeave(screen, text('errUnableToGetPrecount'))
  })

  const { located, askToLocate } = useLocating<PrepRow>(screen, 'count', display)
  screen.on('scanned', (scanned = '') => {
    // parseInt reads the digits at the start and ignores what follows, so '123X' becomes 123. A
    // scan that starts with a letter gives NaN.
    const number = upcOf(parseInt(scanned, 10))
    if (!number) return refuse('errInvalidNumberScanned2', '', 5000)
    const row = findRow(rows.value, number)
    if (!row) return refuse('scannedItemNotInLocation', '', 5000)
    void askToLocate(row, { item: row.item, second: row.count })
  })

  const show = (now: readonly PrepRow[]) => void (rows.value = now)

  async function save() {
    // `leaveCount` settles a row when its field is left. Saving settles all of them again, so that
    // the check and the corrections start from settled counts.
    rows.value.forEach(settle)
    // The check gets `show` and may replace the rows. That is why `corrected` is worked out only
    // after it.
    if (!(await isStillCounted(label!.barcode, rows.value, show))) return
    const corrected = rows.value.filter(isCorrected)
    const data = corrected.map(correctionOf)
    // The log gets every row with its present count, while `data` holds just the corrections. With
    // one correction among five items, five are logged and one is sent.
    const itemData = rows.value.map((row) => ({ ...row.item, countQty: countOf(row) }))
    const run = loggedTogether(SECTION, { eventType: 'ANNUAL', ...precount, itemData })
    const change = () => run(AnnualAuditServices.CompleteTask, { ...precount, data })
    const explain = () => void refuseInPopup('errCompleteTask')
    // Sets `sent` to the present count of each corrected row, so that the rows record these counts
    // as the ones sent.
    const lookAgain = () => corrected.forEach((row) => (row.sent = countOf(row)))
    const words = repeatable(nameOfLabel(label!))
    // On failure the method stops here. The rows and their corrections stay on the screen for
    // another attempt.
    if (!(await succeeds(words, change, explain, { canCancel: false, lookAgain }))) return
    leave()
    $kvToastr.success(text('savedTxt'), 2000)
  }

  screen.unfinished({ isThere: () => rows.value.some(isCorrected), ask: askToExit })

  /** Emptying the rows first keeps the screen from asking about unsaved corrections. */
  function leave() {
    rows.value = []
    // The associate may have left while the answer was awaited. Going back then would close a
    // different screen.
    if (screen.inFront) void screens.back()
  }

  /** The department, place and label to which the items belong. */
  const head = computed(
    () =>
      content.answer && {
        titleLft: content.answer.department,
        titleRgt: content.answer.isBackroom ? undefined : text('salesFloorText'),
        itemDsc1: nameOfLabel(label!),
        itemDsc2: `${text('skuTxt')} ${rows.value.length}`,
      },
  )

  // One wrong count blocks saving for all rows, even if others are corrected properly. Without any
  // correction there is nothing to save.
  return {
    label,
    head,
    content,
    rows,
    display,
    located,
    canSave: computed(() => rows.value.some(isCorrected) && !rows.value.some(isWrong)),
    save,
    askToDelete: useDeletion({
      name: label ? nameOfLabel(label) : '',
      precount,
      // Unlike `save`, the deletion also passes the rows that are on the screen now, so that the
      // check has them to compare with.
      isAsShown: () => isStillCounted(label!.barcode, rows.value, show, rows.value),
      leave,
    }),
    leaveCount(row: PrepRow) {
      // The count is tested as it was typed, before `settle` works on the row.
      if (isWrong(row)) refuseCount(row, 'invalidQtyText')
      settle(row)
    },
    showCrossReferences: ({ item: { itemNbr } }: PrepRow) => $stateLoader.go('items-in-xref', { itemNbr }),
  }
}
