import { computed, reactive } from 'vue'
import { failedWith, wasCancelled, wasOffline, type ServiceError } from '@/back-end/service-error'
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
import { inPopup, tellAndLeave } from '@/kit/telling'
import type { ChangedProductEntry } from '../services/adapters/managerApprovals-adapter.service'
import { ManagerApprovalsServices, type Decision } from '../services/managerApprovals.service'

/** An item under review. */
interface ReviewedItem extends ChangedProductEntry {
  decision: Decision
  showDetails: boolean
}

/** The changed quantities of one department: a manager approves, denies or leaves each of them. */
export function ManagerApprovalsMainController(screen: Screen<'managerApprovalsMain'>) {
  const { deptNbr, deptName } = screen.params
  /** By item number. They stand when the items are loaded again, or a second tap on the button would approve them. */
  let decisions = new Map<string, Decision>()
  const items = useAnswer(screen, {
    async ask() {
      const changed = await ManagerApprovalsServices.GetChangedProductsForDept({
        user: user.getUser(),
        deptNbr,
      })
      return reactive(
        changed.map((item): ReviewedItem => {
          const decision = decisions.get(item.itemNbr) ?? 'approve'
          return { ...item, decision, showDetails: false }
        }),
      )
    },
    whyFailed: 'errItemsList',
    whenFailed(failure) {
      // Whoever has decided something already can try again.
      if (!decisions.size && !wasCancelled(failure)) void tellAndLeave(screen, text('errItemsList'))
    },
  })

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
    const change = ManagerApprovalsServices.FinalizeCountChange({
      user: user.getUser(),
      items: reviewed,
      dept: deptNbr,
    })
    const tellDecided = () => decided.forEach(({ itemNbr }) => broadcast('itemChanged', itemNbr))
    /** What is decided can't be decided again. */
    const lookAgain = () => {
      tellDecided()
      loadAgain(reviewed)
    }
    const whenRefused = async (failure: unknown) => {
      const reason = reasonOf(failure)
      await inPopup(reason)(failure)
      // It may have been no more than the rest.
      if (reason === 'errFinalizeItems' && !wasOffline(failure)) lookAgain()
    }
    const words = repeatable(deptName ?? text('managerApprovalTxt'))
    if (!(await succeeds(words, change, whenRefused, { lookAgain }))) return
    tellDecided()
    $kvToastr.success(text('successManagerApprovalFinalize'), 3000)
    if (!screen.inFront) return
    if (decided.length === reviewed.length) return void screens.back()
    loadAgain(reviewed.filter(({ decision }) => decision === 'noAction'))
  }

  /** What was decided must not be offered again, even if the rest cannot be had. */
  function loadAgain(chosen: readonly ReviewedItem[]) {
    items.answer = undefined
    decisions = new Map(chosen.map(({ itemNbr, decision }) => [itemNbr, decision]))
    void items.ask()
  }

  return { items, totalDollarAdjVal: computed(() => worthOf(items.answer)), finalize }
}

/** What the approved changes are worth. An unchanged quantity is worth nothing, whatever the store says of it. */
const worthOf = (items: readonly ReviewedItem[] = []) =>
  items
    .filter(({ decision, onHand, newOnHand }) => decision === 'approve' && onHand !== newOnHand)
    .reduce((total, { dollarAdjValue }) => sum(total, dollarAdjValue), 0)

function reasonOf(failure: unknown): TextKey {
  const says = (words: string) => (failure as ServiceError).errorDesc?.includes(words)
  if (failedWith(failure, 404)) return 'errApproveDeny'
  if (failedWith(failure, 405)) return says('User not authorized') ? 'errUnAuthorizedUser' : 'errDeptLocked'
  return failedWith(failure, 400) && says('unauthorized') ? 'errUnAuthorizedUser' : 'errFinalizeItems'
}
