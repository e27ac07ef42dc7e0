/*
 * Lists the departments with open work for one kind of task and opens the locations of the one
 * that is tapped or typed. The view chooses the task type and the texts through dayView. A typed
 * number is looked up in the loaded rows first; the store's own department list is asked only if
 * no row matches, to tell a department without work from a number that does not exist.
 */
import { ref } from 'vue'
import { departmentIn } from '@/back-end/adapters/store'
import { StoreServicesPublic } from '@/back-end/operations/store'
import { wasCancelled } from '@/back-end/service-error'
import { quantityOf } from '@/core/formats/quantity'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { answerTo, useAnswer } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { $invAuditLockOut } from '../../common/inventory-audit-lock-out.service'
import { printAction } from '../../common/inventory-print.service'
import { loggedInAudit } from '../../common/logged-in-audit'
import { leaveWithout, refuse } from '../../common/refuse'
import { logRenderTime, openAuditScreen } from '../../common/render-time'
import { dayView } from './inventory-day/day-views'
import { departmentRows, type DepartmentRow } from './inventory-day/department-rows'

/** The departments that have work left on inventory day. */
export function AnnualAuditDepartmentController(screen: Screen<'annualAuditDepartment'>) {
  const { view = 'recount', state = 'ANNUAL' } = screen.params
  const { taskType, title, failure, none, noneThere } = dayView(view)

  screen.header(() => ({ title: text(title), actions: [printAction()] }))
  logRenderTime(screen, 'Department', view)

  const departments = useAnswer(screen, {
    ask: () => departmentRows(taskType),
    whenFailed: leaveWithout(screen, failure),
  })
  $invAuditLockOut.askOnVisit(screen, departments.ask)

  // Both ways of choosing, a tap on a row and a typed number, end here.
  const open = (row: DepartmentRow) =>
    openAuditScreen('annualAuditLocation', {
      dept: String(row.invEventDeptId ?? row.deptId),
      deptDesc: row.deptDesc,
      state,
      view,
      locationType: row.locationType,
    })

  /** The department number that the associate knows. */
  const numberOf = ({ deptId, invEventDeptId = deptId }: DepartmentRow) =>
    Number(taskType === 'MISSEDITEM' ? deptId : invEventDeptId)

  const typed = ref('')

  async function search() {
    const number = quantityOf(typed.value)
    // Empties the field before any check, so a refused number does not stay behind for the next
    // attempt.
    typed.value = ''
    if (number === undefined) return refuse('invalidQtyTxt', '', 5000)
    // With a typed 2.5, 0 or 100 the search stops here; 1 and 99 are the outermost numbers that
    // pass.
    if (!Number.isInteger(number) || number < 1 || number > 99) return refuse('invalidDeptNumber', '', 5000)
    const row = departments.answer?.find((one) => numberOf(one) === number)
    if (row) return open(row)
    // If the lookup of the names fails, the associate still learns that there is no work, with the
    // bare number in place of the name. A cancelled lookup stays silent.
    const explain = (failure: unknown) => void (wasCancelled(failure) || tellNone(number))
    const known = await answerTo(loggedInAudit(StoreServicesPublic.GetStoreDept, {}), explain)
    // The lookup takes time, so its result is dropped if the associate has moved to another
    // screen.
    if (!known || !screen.inFront) return
    const department = departmentIn(known, String(number))
    if (department) tellNone(department.numAndDesc)
    else refuse('invalidDeptNumber', '', 5000)
  }

  function tellNone(department: string | number) {
    // Needed for the failure path, which gets here without the check that search makes after its
    // lookup.
    if (!screen.inFront) return
    void $kvBasicPopup.show({ title: text(noneThere[0]), msg: text(noneThere[1]) + department })
  }

  return { none, departments, open, typed, search }
}
