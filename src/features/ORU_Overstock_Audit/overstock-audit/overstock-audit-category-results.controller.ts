/*
 * Shows each department of the wanted results as a primary row, followed by a row for each of its
 * categories. The counts and the two sets of names load independently, and the rows are computed
 * again whenever one of them arrives. The wanted day and departments come from the previous screen
 * through its parameters, and tapping a row passes them on, narrowed, to the item view.
 */
import { computed } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { OverstockAuditServices } from '../services/overstockAudit.service'
import { categoryNames, useDepartments } from './results/names'
import { resultRow, type WantedResults } from './results/result-row'
import { $stockStatusService } from './results/stock-status-service'

/** Shortens a title to the space beside the figures. */
const cut = (title: string) => $stockStatusService.wordWrap(title, 21)

/** Shows the results of one day by category. */
export function OverstockAuditCategoryResultsController(screen: Screen<'overstockAuditCatResults'>) {
  screen.header(() => ({ title: text('auditResults') }))
  const { wanted } = screen.params
  const departments = useDepartments(screen)
  const categories = useAnswer(screen, { ask: categoryNames, isQuiet: true })
  void categories.ask()

  const results = useAnswer(screen, {
    // An empty deptNbrs stands for all departments, so allDepts is set from its length. The rest,
    // day, carries the start and end of the period.
    ask: ({ deptNbrs, ...day }: WantedResults) =>
      OverstockAuditServices.GetModCatOverstockAuditResSummary({
        user: user.getUser(),
        allDepts: !deptNbrs.length,
        deptNbrs,
        ...day,
        codeList: $stockStatusService.auditCodeList(),
      }),
    whyFailed: 'errCannotRetrieveOverstock',
  })
  // Without wanted nothing is asked, so the list stays empty.
  if (wanted) void results.ask(wanted)

  // Returns the handler for a row instead of opening at once. For department 92 alone, catgNbrs is
  // empty and the whole department is listed; with a category it holds just that one. Rows exist
  // only after results were asked for, so wanted is present here.
  const open = (dept: string, category?: string) => () =>
    void $stateLoader.go('overstockAuditItemView', {
      wanted: { ...wanted!, deptNbrs: [dept], catgNbrs: category ? [category] : [] },
    })

  return {
    results,
    rows: computed(() =>
      Object.entries(results.answer?.departments ?? {}).flatMap(([dept, counts]) => [
        resultRow(cut(departments.nameOf(dept)), counts, { isPrimary: true, open: open(dept) }),
        ...Object.entries(counts.categories).map(([category, own]) => {
          // Names may arrive after the counts or fail quietly. The bare category number stands in
          // for them.
          const name = categories.answer?.[dept]?.[category]?.numAndDesc ?? category
          return resultRow(cut(name), own, { open: open(dept, category) })
        }),
      ]),
    ),
  }
}
