/*
 * Turns the items of a task into editable rows, checks what is typed and hands the corrected items
 * back through onSaved. The rows are working copies made by rowOf, so leaving without a save
 * passes nothing on. A scan looks up a row, whereas a missing item goes through its own dialog and
 * is put on top. The view decides whether scanning, editing and the exit question apply.
 */
import { computed, shallowReactive, toRaw } from 'vue'
import { $audio } from '@/core/device/audio'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { upcOf } from '@/shared/items/typed-number'
import { askToExit } from '../../common/ask-to-exit'
import { refuse } from '../../common/refuse'
import { logRenderTime } from '../../common/render-time'
import { missingItem } from '../widgets/inv-audit-add-recount/missing-item'
import { useLocating } from '../widgets/inv-audit-discrepancy-edit/locating'
import { findRow, itemOf, rowOf, type CountRow } from '../widgets/inv-audit-discrepancy-edit/rows'
import { isWrong, refuseCount, settle } from '../widgets/inv-audit-list/item-row'
import { isEditable } from '../widgets/inv-audit-discrepancy-edit/shown-counts'
import { headOf, namesOf, titleOf } from './details-texts'

/** Shows the counts of a task, item by item. Corrections take effect when they are saved. */
export function AnnualAuditEditDetailsController(screen: Screen<'annualAuditEditDetails'>) {
  // Unwraps a reactive proxy, so the items and the callback are used as the caller's plain
  // objects.
  const details = toRaw(screen.params.details!)
  const { view, display, onSaved } = details
  screen.header(() => ({ title: titleOf(details), back: close, isClosing: true, menu: false }))
  logRenderTime(screen, 'Edit Details', view)

  /** The details of a precount are short and read-only, so nobody needs to scan for an item. */
  const canScan = view !== 'count'
  const rows = shallowReactive(details.items.map((item) => rowOf(item, details)))
  const { located, locate, askToLocate } = useLocating<CountRow>(screen, view, display)
  const hasWrongCount = computed(() => rows.some(isWrong))

  screen.on('scanned', (scanned = '') => {
    if (!canScan) return $audio.error()
    // Parsing as a decimal number drops leading zeros, so 0000070 is looked up as 70.
    const number = upcOf(parseInt(scanned, 10))
    if (!number) return $kvToastr.error(text('errInvalidNumberScanned2'), 5000)
    const row = findRow(rows, number)
    // The prompt gets a copy whose second count is the one now in the field, while locate still
    // works with the row itself.
    if (row) return void askToLocate(row, { ...row, second: row.count })
    refuse('doesNotExistTxt', '', 5000)
  })

  async function close() {
    // Read-only views close at once. Editable ones wait for an answer, so the screen must still be
    // in front before going back.
    const isSure = !isEditable(view) || (await askToExit())
    if (isSure && screen.inFront) void screens.back()
  }

  async function add() {
    const item = await missingItem(details, rows)
    if (!item) return
    rows.unshift(rowOf(item, details))
    // Relies on unshift having just put the new row at index 0.
    locate(rows[0]!)
  }

  function save() {
    // Must come before settling and handing over, because one wrong count blocks the save of all
    // rows.
    if (hasWrongCount.value) return
    // Covers a field that was emptied but never left: it gets its old count back before itemOf
    // reads the row.
    rows.forEach(settle)
    onSaved?.(rows.map(itemOf))
    void screens.back()
  }

  return {
    view,
    display,
    rows,
    located,
    names: computed(() => namesOf(details)),
    head: computed(() => headOf(details, rows.length)),
    canScan,
    canSave: isEditable(view),
    hasWrongCount,
    add,
    save,
    leaveCount(row: CountRow) {
      // Settling comes first, so an emptied field is restored and not refused. An entry such as
      // 2.5 is still wrong afterwards and gets the message.
      settle(row)
      if (isWrong(row)) refuseCount(row)
    },
    showSequence: ({ item }: CountRow) =>
      $kvBasicPopup.show({
        title: text('scanSeqHeaderTxt'),
        msg: item.countSequence.join(', '),
        btnText: text('closeTxt'),
      }),
    showOtherDepartment: () =>
      $kvBasicPopup.show({ title: text('diffDepartmentTitle'), msg: text('diffDepartmentMsg') }),
    showCrossReferences: ({ item }: CountRow) => $stateLoader.go('items-in-xref', { itemNbr: item.itemNbr }),
  }
}
