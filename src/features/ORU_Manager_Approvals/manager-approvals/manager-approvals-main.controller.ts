import { computed, reactive } from 'vue'
import { failedWith, wasCancelled, wasOffline, type ServiceError } from '@/back-end/service-error'
import { appCache } from '@/core/app-cache'
import { broadcast } from '@/core/events'
import { sum } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { $kvContextMenu } from '@/kit/dialogs/show-context-menu'
import { isStillTrue } from '@/kit/still-true'
import { inPopup, tellAndLeave } from '@/kit/telling'
import type { ChangedProductEntry } from '../services/adapters/managerApprovals-adapter.service'
import { ManagerApprovalsServices, type Decision } from '../services/managerApprovals.service'

/** An item that the manager reviews. */
interface ReviewedItem extends ChangedProductEntry {
  decision: Decision
  showDetails: boolean
}

/** Lists the changed quantities of one department. The manager approves or denies each, or leaves it for later. */
export function ManagerApprovalsMainController(screen: Screen<'managerApprovalsMain'>) {
  const { deptNbr, deptName } = screen.params
  /**
   * The decisions by item number. They are kept when the items are loaded again, also by a manager who was called away
   * and chooses the department anew; otherwise every item would be set to "approve" again. Going back gives them up.
   */
  const decisions = () => appCache().get<ReadonlyMap<string, Decision>>('approvals', deptNbr) ?? new Map()
  screen.onLeft(() => items.answer && keepDecisions(items.answer))
  screen.onDestroyed(() => keepDecisions())
  const items = useAnswer(screen, {
    ask: async () => underReview(await readChanged()),
    whyFailed: 'errItemsList',
    whenFailed(failure) {
      // If the manager has already made decisions, the screen stays open and offers to try again.
      if (!decisions().size && !wasCancelled(failure)) void tellAndLeave(screen, text('errItemsList'))
    },
  })

  const readChanged = () =>
    ManagerApprovalsServices.GetChangedProductsForDept({ user: user.getUser(), deptNbr })

  const underReview = (changed: ChangedProductEntry[]) =>
    reactive(
      changed.map((item): ReviewedItem => {
        const decision = decisions().get(item.itemNbr) ?? 'approve'
        return { ...item, decision, showDetails: false }
      }),
    )

  screen.header(() => ({
    title: deptName,
    actions: items.answer?.length ? [{ label: text('moreText'), icon: 'more', onTap: showMenu }] : [],
  }))
  void items.ask()

  function showMenu() {
    $kvContextMenu.showContextMenu({
      menuOptions: [
        { desc: text('approveAll'), onTap: () => decideAll('approve') },
        { desc: text('denyAll'), onTap: () => decideAll('deny') },
      ],
    })
  }

  function decideAll(decision: Decision) {
    for (const item of items.answer!) item.decision = decision
  }

  async function finalize() {
    const reviewed = items.answer!
    const decided = reviewed.filter(({ decision }) => decision !== 'noAction')
    if (!(await isAsDecided(reviewed, decided))) return
    const change = () =>
      ManagerApprovalsServices.FinalizeCountChange({
        user: user.getUser(),
        items: reviewed,
        dept: deptNbr,
      })
    const tellDecided = () => decided.forEach(({ itemNbr }) => broadcast('itemChanged', itemNbr))
    /** The store refuses a second decision about the same item, so the list must be loaded again. */
    const lookAgain = () => {
      tellDecided()
      loadAgain(reviewed)
    }
    const whenRefused = async (failure: unknown) => {
      const reason = reasonOf(failure)
      await inPopup(reason)(failure)
      // The store may have recorded some of the decisions before it refused the rest.
      if (reason === 'errFinalizeItems' && !wasOffline(failure)) lookAgain()
    }
    const words = repeatable(deptName ?? text('managerApprovalTxt'))
    if (!(await succeeds(words, change, whenRefused, { lookAgain }))) return
    tellDecided()
    $kvToastr.success(text('successManagerApprovalFinalize'), 3000)
    const left = reviewed.filter(({ decision }) => decision === 'noAction')
    if (!screen.inFront) return keepDecisions(left)
    if (!left.length) return void screens.back()
    loadAgain(left)
  }

  /** Checks that no colleague has counted or decided one of the items meanwhile. */
  function isAsDecided(reviewed: readonly ReviewedItem[], decided: readonly ReviewedItem[]) {
    let changed: ChangedProductEntry[]
    return isStillTrue({
      shown: newQuantities(decided, decided),
      read: async () => newQuantities((changed = await readChanged()), decided),
      whenNew(now) {
        keepDecisions(reviewed)
        items.answer = underReview(changed)
        return decided
          .filter(({ itemNbr, newOnHand }) => now[itemNbr] !== newOnHand)
          .map(({ itemNbr, desc }) => `${desc}: ${now[itemNbr] ?? text('approvedOrDenied')}`)
          .join('\n')
      },
      whenFailed: 'errFinalizeItems',
    })
  }

  /** Empties the list before it is loaded again. Decided items must not be offered again, even if loading fails. */
  function loadAgain(chosen: readonly ReviewedItem[]) {
    items.answer = undefined
    keepDecisions(chosen)
    void items.ask()
  }

  function keepDecisions(chosen: readonly ReviewedItem[] = []) {
    appCache().add('approvals', new Map(chosen.map(({ itemNbr, decision }) => [itemNbr, decision])), deptNbr)
  }

  return { items, totalDollarAdjVal: computed(() => worthOf(items.answer)), finalize }
}

/** The value of the approved changes. The store may report a value for an unchanged quantity, which doesn't count. */
const worthOf = (items: readonly ReviewedItem[] = []) =>
  items
    .filter(({ decision, onHand, newOnHand }) => decision === 'approve' && onHand !== newOnHand)
    .reduce((total, { dollarAdjValue }) => sum(total, dollarAdjValue), 0)

/** The new on-hand quantities of the decided items, by item number. */
function newQuantities(changed: readonly ChangedProductEntry[], decided: readonly ReviewedItem[]) {
  const numbers = new Set(decided.map(({ itemNbr }) => itemNbr))
  const waiting = changed.filter(({ itemNbr }) => numbers.has(itemNbr))
  return Object.fromEntries(waiting.map(({ itemNbr, newOnHand }) => [itemNbr, newOnHand]))
}

function reasonOf(failure: unknown): TextKey {
  const says = (words: string) => (failure as ServiceError).errorDesc?.includes(words)
  if (failedWith(failure, 404)) return 'errApproveDeny'
  if (failedWith(failure, 405)) return says('User not authorized') ? 'errUnAuthorizedUser' : 'errDeptLocked'
  return failedWith(failure, 400) && says('unauthorized') ? 'errUnAuthorizedUser' : 'errFinalizeItems'
}
