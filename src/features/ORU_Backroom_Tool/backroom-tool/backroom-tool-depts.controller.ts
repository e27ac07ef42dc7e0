/*
 * Shows the departments with their numbers of bins and picks, headed by a row that sums them up.
 * The answer of the back end passes through the chosen department filter, and both the rows and
 * the totals are computed from what remains. Tapping a row opens the bins of its department, or of
 * all those the first row stands for.
 */
import { computed } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { tellOnce } from '@/kit/telling'
import { useBinSearch } from '@/shared/bins/bin-search'
import { $kvFilter } from '@/shared/departments/chosen-departments'
import type { DeptWork } from '@/shared/departments/dept-work.vue'
import type { BkrmToolDept } from '../services/adapters/backroomTool-adapter.service'
import { BackroomToolServices } from '../services/backroomTool.service'
import { SECTION } from './capping-a-bin/usage'

/** Lists the departments that have bins to cap or pick from. */
export function BackroomToolDeptsController(screen: Screen<'backroomToolDepts'>) {
  // Read once during setup; the request, by contrast, asks for all departments, and the filter is
  // applied to its answer.
  const chosen = $kvFilter.getSelection()
  const search = useBinSearch(screen, text('capPicksText'))

  screen.header(() => ({
    title: text('capPicksText'),
    back: screens.behind?.state === 'backroomToolStart',
    actions: [search],
  }))
  screen.onEntered(() => tellOnce('BkrmToolDeptListInstructionShown', text('DeptInst'), 7000))

  const depts = useAnswer(screen, {
    ask: () => logged(SECTION, BackroomToolServices.GetBkrmToolDeptList, { allDepts: true }),
    whyFailed: 'errDeptList',
  })
  void depts.ask()

  // The joined numbers become the parameter of the bins screen, which splits them at the commas:
  // 12 and 40 give "12,40", and no choice gives "all". The counts cover only the departments
  // shown.
  const all = (shown: readonly BkrmToolDept[]): DeptWork => ({
    nbr: chosen.join() || 'all',
    desc: text(chosen.length ? 'filterDepts' : 'allDepts'),
    counts: [total(shown, 'numBins'), total(shown, 'numPicks')],
  })

  // Until an answer arrives this works on an empty list, so the first row has totals of 0.
  const shown = computed(() => $kvFilter.getModifiedDeptList(depts.answer ?? [], chosen))

  return {
    depts,
    /** The first row stands for all departments together. */
    rows: computed(() => [all(shown.value), ...shown.value.map(workIn)]),
    allFiltered: computed(() => !!depts.answer?.length && !shown.value.length),
    // Needs a loaded answer, as the assertion does not check for one.
    filter: () => void $stateLoader.go('deptsFilter', { deptsToFilter: depts.answer! }),
    open: (deptNbr: string) => void $stateLoader.go('backroomToolBins', { deptNbr }),
  }
}

const workIn = ({ nbr, desc, numBins, numPicks }: BkrmToolDept): DeptWork => ({
  nbr,
  desc,
  counts: [numBins, numPicks],
})

/**
 * The counts are parsed from text, and one that is missing or not a number adds 0: "4", "" and
 * undefined give 4.
 */
const total = (depts: readonly BkrmToolDept[], name: 'numBins' | 'numPicks') =>
  depts.reduce((sum, dept) => sum + (parseInt(dept[name] ?? '') || 0), 0)
