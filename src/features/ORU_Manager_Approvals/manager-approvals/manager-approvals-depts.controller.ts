/*
 * Asks for the summary of waiting count changes as soon as the screen is set up, and returns the
 * answer together with `open`. An answer brings up an instruction, a failure ends in an empty list
 * or in leaving the screen, and choosing a department leads on to its own approval screen.
 */
import { failedWith, wasCancelled } from '@/back-end/service-error'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { leaveEmpty, tellAndLeave, tellOnce } from '@/kit/telling'
import type { ApprovalDeptEntry } from '../services/adapters/managerApprovals-adapter.service'
import { ManagerApprovalsServices } from '../services/managerApprovals.service'

const TOAST_MS = 3000

/** Lists the departments with counts that need a manager's approval. */
export function ManagerApprovalsDeptsController(screen: Screen) {
  const depts = useAnswer(screen, {
    ask: () => ManagerApprovalsServices.GetProductCountChangeRequestSummary({ user: user.getUser() }),
    whenAnswered: instruct,
    whyFailed: 'errDeptList',
    // The order matters: a cancelled request must stay silent, and 404 and 300 mean an empty list
    // rather than an error. Whatever remains closes the screen, with a text of its own for 500.
    whenFailed(failure) {
      if (wasCancelled(failure)) return
      if (failedWith(failure, 404) || failedWith(failure, 300))
        return void leaveEmpty('errNoDeptsToReviewTxt')
      void tellAndLeave(screen, text(failedWith(failure, 500) ? 'errUnableToLock' : 'errDeptList'))
    },
  })

  screen.header(() => ({
    title: text('managerApprovalTxt'),
    back: screens.behind?.state === 'main-sales-floor-tool',
  }))
  void depts.ask()

  return { depts, open }
}

const instruct = () =>
  tellOnce('ManagerApprovalDeptListInstructionShown', text('toastMsgMngrAprvl'), TOAST_MS)

/**
 * The entry's short names become the parameter names under which the next screen reads the
 * department.
 */
const open = ({ nbr: deptNbr, qty: deptQty, desc: deptName }: ApprovalDeptEntry) =>
  void $stateLoader.go('managerApprovalsMain', { deptNbr, deptQty, deptName })
