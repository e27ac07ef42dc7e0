/*
 * Collects the items and counts of a place and submits them along one of two paths. A task with a
 * number is handed in directly; a precount without one is first checked against earlier attempts
 * and other precounts, then made. Scans and typed numbers go through `scans` into `rows`, which
 * the submission, the label and the texts all read. `complete` then decides what follows: the
 * review of an audit that differs, the end of a recount, or the printed label of a precount.
 */
import { computed, ref } from 'vue'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { seenAt, settled } from '@/kit/changes'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { $keypressValidation } from '@/kit/fields/keypress-validation'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { nameOfTask } from '../../common/count-task'
import { handIn } from '../../common/hand-in'
import { $invAuditPrint, printAction } from '../../common/inventory-print.service'
import { loggedInAudit } from '../../common/logged-in-audit'
import { makePrecount, newPrecounts } from '../../common/new-precounts'
import { precountLabel, type Barcode } from '../../common/precount-label'
import { precountsAsSeen } from '../../common/precounts-as-seen'
import { leaveWithout, refuseInPopup } from '../../common/refuse'
import { logRenderTime, openAuditScreen } from '../../common/render-time'
import { taskInHand } from '../../common/task-in-hand'
import { AnnualAuditServices } from '../../services/annualAudit.service'
import { newRow, useItemRows, type ItemRow } from '../widgets/inv-audit-list/item-row'
import { mismatchOf, takeBackAudit } from './audited-precount'
import { useHeldTask } from './counting-items/held-task'
import { listedItems } from './counting-items/listed-items'
import { takeDepartmentFrom } from './counting-items/new-precount'
import { recountDetails } from './counting-items/recount-details'
import { useScans } from './counting-items/scans'
import { useStillHeld } from './counting-items/still-held'
import { countedIn, submissionOf } from './counting-items/submission'
import { headOf, instructionOf, titleOf } from './counting-items/task-texts'

/** Counts the items of a place: for a precount, for its audit, or for a recount on inventory day. */
export function AnnualAuditScanItemController(screen: Screen<'annualAuditScanItem'>) {
  const { view = 'count', state = 'ANNUAL' } = screen.params
  const task = taskInHand(screen)
  const isRecount = view === 'recount'
  // This is fixed at set-up. If `knowFormerOne` fills in the number later, another attempt still
  // goes through `submitPrecount` and its checks.
  const isNew = view === 'count' && !task.seqNbr
  const startedAt = Date.now()
  const isListed = ref(isRecount)

  const rows = useItemRows(isRecount)
  const scans = useScans(screen, rows, isRecount)
  // A scan that still waits to become a row counts as work too, so leaving doesn't lose it
  // unasked.
  const hasStarted = () => rows.shown.length + scans.waiting.length > 0
  const held = useHeldTask(screen, task, {
    hasStarted,
    lasts: task.lock?.lasts,
    // Only an audit that has been sent needs taking back. The other tasks have nothing to undo
    // here.
    undo: (wasSent) => view === 'audit' && wasSent && takeBackAudit(task),
  })
  const isStillHeld = useStillHeld(task)
  takeDepartmentFrom(rows, task)

  screen.header(() => ({
    title: titleOf(view),
    back: () => void held.lead(),
    actions: [{ label: text('searchText'), icon: 'search', onTap: typeNumber }, printAction()],
  }))
  logRenderTime(screen, 'Scan Item', view)

  const list = useAnswer(screen, {
    ask: () => listedItems(task, view),
    whenAnswered(items) {
      // A recount counts as listed even when it is empty. For the other views the instruction
      // depends on whether items were found.
      isListed.value = isRecount || items.length > 0
      rows.all = items.map((item) => newRow(item))
      if (isRecount && !rows.shown.length) $kvToastr.info(text('noCountMismatches'), 5000)
    },
    whenFailed: leaveWithout(
      screen,
      isRecount ? 'errUnableToGetRecountItems' : 'errGetPrecounts',
      held.giveUp,
    ),
  })
  // A recount has a list to start from, and so has a task whose indicator is 'Y'. For anything
  // else the associate starts with no rows.
  if (task.taskType && (isRecount || task.indicator === 'Y')) void list.ask()

  async function typeNumber() {
    const typed = await $kvSearchBar.showSearchBar({
      placeholder: text('enterUPCorItem'),
      inputType: 'number',
      keyPress: $keypressValidation.checkBinAndPallet,
      type: 'validatePallet',
    })
    if (typed) scans.type(typed)
  }

  async function submit() {
    const isSure = await $kvAdvPopup.show({
      title: text('submitCountsPopupTxt'),
      msg: text('submitConfirm'),
      leftText: text('continueCount'),
      rightText: text('submit'),
      rightTap: () => true,
    })
    // A recount prints no label, so it doesn't wait for a printer. Precounts and audits stop here
    // if none is linked.
    if (!isSure || !(isRecount || (await $invAuditPrint.whenLinked('linkPrinterToComplete')))) return
    if (isNew) return submitPrecount()
    if (await isStillHeld()) await held.submit(() => handIn(task, send), explain, complete)
  }

  // The rows are read when this runs, so a repeated attempt sends the counts as they are by then.
  const send = () => loggedInAudit(AnnualAuditServices.submitCounts, submissionOf(task, view, rows.all))
  const explain = () => void refuseInPopup('errSubmitCount')

  /** Submits a precount that the back end doesn't have yet. */
  async function submitPrecount() {
    if (!(await knowFormerOne())) return
    // This must follow `knowFormerOne`, which may have set the number. With a number the
    // submission corrects a known precount and adds nothing to those already there.
    const mayAddUp = task.isNew && !task.seqNbr
    const there = mayAddUp ? await precountsAsSeen(task) : undefined
    // If the precounts at the place couldn't be established, nothing is sent, as the new one might
    // double them.
    if (mayAddUp && !there) return
    // `there` goes along with a new precount as the state that the associate has seen. A precount
    // with a number is just sent again.
    const make = () => (task.seqNbr ? send() : makePrecount(precount(), send, there))
    await held.submit(make, explain, complete, seenAt(precount().name, text('invPrep')))
  }

  // `about` has to stay the same for each attempt, because `knowFormerOne` finds the earlier one
  // by it. A bin at location 12 gives 'counted BIN 12', whereas unbinned stock is told apart by
  // the time at which this screen was opened.
  function precount() {
    const { fixtureType, location } = task
    return {
      // All unbinned stock has the same location, but each heap gets a precount of its own.
      about: `counted ${fixtureType} ${fixtureType === 'UNBINNED' ? startedAt : location}`,
      name: text('precountAt', { '^^^': nameOfTask(task) }),
      fixtureType,
      location: location ?? '',
    }
  }

  /**
   * If an earlier attempt has made the precount without an answer, this submission corrects that precount. A second
   * one would count its stock twice. If only the associate knows that the precount is recorded, its number is
   * unknown, and it can't be corrected. Resolves to whether there is anything left to send.
   */
  async function knowFormerOne() {
    // An undefined result means that the earlier attempts aren't settled, so false stops the
    // submission. An empty list means that there was none, so true lets it go on. A former
    // precount continues only if its label gives a number.
    const made = await settled(newPrecounts, precount().about)
    const [former] = made ?? []
    if (!former) return !!made
    task.seqNbr = former.label?.seqNumber
    if (!task.seqNbr) void held.finish()
    return !!task.seqNbr
  }

  async function complete(answer?: Barcode) {
    // The answer is spread last, so the barcode and number of a newly made precount replace the
    // empty ones of the task.
    const barcode: Barcode = { barCode: task.barcodeId, seqNumber: task.seqNbr, ...answer }
    const upcs = rows.all.map(({ item }) => item.upc)
    // Only an audit is compared with its precount. For the other views `mismatch` is false and no
    // question is asked.
    const mismatch = view === 'audit' && (await mismatchOf(task))
    if (mismatch) {
      // `end` is used here and not `finish`, because the differences are still to be settled and
      // the review screen carries on with the task.
      held.end()
      await openAuditScreen('annualAuditReview', { state, view, mismatch, barcode })
    } else if (isRecount) {
      $kvToastr.success(text('recountGeneratedSuccess'), 5000)
      // The back end has ended the task, and its lock with it.
      held.end()
      await held.lead()
    } else {
      // The label is made before the task is finished, but the screen doesn't wait for the
      // printer.
      if (view === 'count')
        void $invAuditPrint.printPrecountLabel(precountLabel('COUNT', task, barcode, upcs))
      await held.finish()
    }
  }

  // Submitting needs at least one counted item, no row that still lacks something and no scan that
  // is waiting. Two counted rows and one waiting scan are therefore not enough.
  return {
    view,
    task,
    rows,
    scans,
    isRecount,
    head: computed(() => headOf(task, view, rows)),
    instruction: computed(() => instructionOf(task, view, isListed.value)),
    // A recount without any count would end the task for nothing.
    canSubmit: computed(() => countedIn(view, rows.all).length > 0 && !rows.missing && !scans.waiting.length),
    submit,
    // The details are worked out at the moment of the tap, from the rows as they stand then.
    editDetails: () => openAuditScreen('annualAuditEditDetails', { details: recountDetails(task, rows) }),
    showCrossReferences: ({ item }: ItemRow) => $stateLoader.go('items-in-xref', { itemNbr: item.itemNbr }),
    showNote: () =>
      $kvBasicPopup.show({ title: text('commentTxt'), msg: task.comment, btnText: text('closeTxt') }),
  }
}
