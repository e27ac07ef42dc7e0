/*
 * Loads the number of outs per department and turns it into rows, led by a total. The rows follow
 * from the answer and the department filter, and tapping one passes its number and count to the
 * item list. The filter is read once, when the controller is set up.
 */
import { computed } from 'vue'
import { wasCancelled } from '@/back-end/service-error'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { tellAndLeave, tellOnce } from '@/kit/telling'
import { $kvFilter } from '@/shared/departments/chosen-departments'
import type { DeptWork } from '@/shared/departments/dept-work.vue'
import { LongTermOutsServices } from '../services/longTermOuts.service'
import { SECTION, titleOfOuts } from './naming'

/** Lists the departments, with the number of items that can't be supplied for a long time. */
export function LongTermOutsDeptsController(screen: Screen<'longTermOutsDepts'>) {
  const chosen = $kvFilter.getSelection()

  screen.header(() => ({ title: titleOfOuts() }))
  screen.onEntered(() => tellOnce('BkrmToolDeptListInstructionShown', text('DeptInst'), 7000))

  const depts = useAnswer(screen, {
    ask: () => logged(SECTION, LongTermOutsServices.getLongTermOutsByDeptSummary, { allDepts: true }),
    whyFailed: 'errDeptList',
    // A cancelled request isn't an error to the user, so it ends silently; other failures show the
    // message and leave the screen.
    whenFailed: (failure) => void (wasCancelled(failure) || tellAndLeave(screen, text('errDeptList'))),
  })
  void depts.ask()

  /** The first row stands for all departments together. */
  const rows = computed((): DeptWork[] => {
    const shown = $kvFilter.getModifiedDeptList(depts.answer ?? [], chosen)
    // With 5 and 92 chosen, `nbr` is "5,92", which the item list splits again into departments.
    // Without a filter it is "all".
    const all = {
      nbr: chosen.join() || 'all',
      desc: text(chosen.length ? 'filterDepts' : 'allDepts'),
      deptOuts: shown.reduce((sum, { deptOuts }) => sum + deptOuts, 0),
    }
    // Departments without outs are dropped, and so is the total if it is 0. The rows are then
    // empty, which `hiddenByFilter` relies on.
    return [all, ...shown]
      .filter(({ deptOuts }) => deptOuts > 0)
      .map(({ nbr, desc, deptOuts }) => ({ nbr, desc, counts: [deptOuts] }))
  })

  return {
    depts,
    rows,
    /** The message shown if the department filter hides all departments with outs. */
    hiddenByFilter: computed(
      () =>
        !rows.value.length &&
        depts.answer?.some(({ deptOuts }) => deptOuts > 0) &&
        text('noDCOutsInFilter', { '^^^': chosen.join(', ') }),
    ),
    // Needs the answer, so it must not be called before the departments have arrived.
    filter: () => void $stateLoader.go('deptsFilter', { deptsToFilter: depts.answer! }),
    open: ({ nbr, counts: [numOuts] }: DeptWork) =>
      void $stateLoader.go('longTermOutsMain', { deptNbr: nbr, numOuts: String(numOuts) }),
  }
}
