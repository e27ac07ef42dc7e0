/*
 * Loads the audited items of the wanted departments and categories once, when the screen is
 * created, and turns them into rows for the page. Names of departments load separately and fill in
 * as they arrive. Each row can lead on to the item's details.
 */
import { computed } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import type { RowAction } from '@/kit/lists/row-action'
import { OverstockAuditServices } from '../services/overstockAudit.service'
import { useDepartments } from './results/names'
import type { WantedResults } from './results/result-row'
import { $stockStatusService } from './results/stock-status-service'
import { verdicts } from './results/verdicts'

/** Lists the audited items of a department or of one of its categories. */
export function OverstockAuditItemViewController(screen: Screen<'overstockAuditItemView'>) {
  screen.header(() => ({ title: text('auditResults') }))
  const { wanted } = screen.params
  const departments = useDepartments(screen)

  const items = useAnswer(screen, {
    // An empty catgNbrs is sent as an empty catgList when a whole department was tapped. The rest,
    // day, holds the start and end of the period.
    ask: ({ deptNbrs, catgNbrs, ...day }: WantedResults & { catgNbrs: readonly string[] }) =>
      OverstockAuditServices.GetDetailOverstockAuditResult({
        user: user.getUser(),
        deptList: deptNbrs,
        catgList: catgNbrs,
        ...day,
        codeList: $stockStatusService.auditCodeList(),
      }),
    whyFailed: 'errCannotRetrieveOverstock',
  })
  if (wanted) void items.ask(wanted)

  // Each row keeps the fields of its item, but upc becomes a number, so 01234567890 turns into
  // 1234567890, which actions() then passes to item-lookup. A code that is not among the verdicts
  // leaves verdict undefined.
  return {
    items,
    rows: computed(() =>
      (items.answer ?? []).map((item) => ({
        ...item,
        upc: parseInt(item.upc, 10),
        dept: departments.nameOf(item.acctDeptNbr),
        verdict: verdicts.find(({ code }) => code === item.codeCounts.code),
      })),
    ),
    actions: ({ upc }: { upc: number }): RowAction[] => [
      { name: text('viewDetails'), onTap: () => void $stateLoader.go('item-lookup', { upc }) },
    ],
  }
}
