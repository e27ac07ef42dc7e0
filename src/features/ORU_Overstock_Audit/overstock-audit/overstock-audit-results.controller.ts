/*
 * Shows one row for the whole selection and one for each department found, for a chosen day and a
 * filter of departments. Changing the day or setting the filter runs load(), which asks again with
 * the current values of both. Tapping a row opens the categories for the same period, so the
 * figures on both screens cover the same day.
 */
import dayjs from 'dayjs'
import { computed, ref } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { dateWindows, type DateWindow } from '@/shared/departments/date-windows'
import { useDeptFilter } from '@/shared/departments/use-dept-filter'
import { OverstockAuditServices } from '../services/overstockAudit.service'
import { useDepartments } from './results/names'
import { resultRow } from './results/result-row'
import { $stockStatusService } from './results/stock-status-service'

/** Shows the results of one day by department. */
export function OverstockAuditResultsController(screen: Screen<'overstockAuditResults'>) {
  screen.header(() => ({ title: text('auditResults') }))
  const departments = useDepartments(screen)
  // Each day runs from noon to noon, so a new one has begun in the afternoon.
  const windows = dateWindows(7, dayjs().hour() >= 12 ? 1 : 0)
  // Starts with the first window offered. The non-null assertion relies on dateWindows returning
  // at least one.
  const chosen = ref(windows[0]!)

  const results = useAnswer(screen, {
    // No chosen departments means all of them: an empty list sets allDepts to true.
    ask: (deptNbrs: readonly string[], { startDate, endDate }: DateWindow) =>
      OverstockAuditServices.GetModDeptOverstockAuditResSummary({
        user: user.getUser(),
        allDepts: !deptNbrs.length,
        deptNbrs,
        start: startDate,
        end: endDate,
        codeList: $stockStatusService.auditCodeList(),
      }),
    whyFailed: 'errCannotRetrieveOverstock',
  })
  // Refers to filter before its declaration, which works because load() runs only later. The first
  // call must therefore stay below useDeptFilter.
  const load = () => void results.ask(filter.chosen, chosen.value)
  const filter = useDeptFilter({
    offered: () => $stockStatusService.filterListFromDeptNames(departments.all()),
    whenSet: load,
  })
  load()

  // The heading row passes the filter's whole choice, which may be empty for all departments,
  // while a department's row passes only its own number.
  function open(deptNbrs: readonly string[]) {
    const { startDate: start, endDate: end } = chosen.value
    void $stateLoader.go('overstockAuditCatResults', { wanted: { deptNbrs, start, end } })
  }

  return {
    results,
    rows: computed(() => {
      // Without an answer there are no figures to sum up, so the heading row is left out as well.
      if (!results.answer) return []
      const { summary, departments: found } = results.answer
      return [
        resultRow(filter.heading, summary, { open: () => open(filter.chosen) }),
        ...Object.entries(found).map(([nbr, counts]) =>
          resultRow(departments.shortNameOf(nbr), counts, { open: () => open([nbr]) }),
        ),
      ]
    }),
    filter,
    windows,
    chosen,
    // Closes the filter and asks again at once. The chosen departments are kept for the new day.
    choose(window: DateWindow) {
      chosen.value = window
      filter.isOpen = false
      load()
    },
  }
}
