/*
 * Asks for the judged overstock items named by the screen's `wanted` parameter and turns each into
 * a row for the page. The rows are computed from two answers, the items and the department names,
 * so they are built anew when either arrives.
 */
import { computed } from 'vue'
import { useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import { $stockStatusService } from '@/ORU_Mobile/services/overstock-services.service'
import type { RowAction } from '@/ORU_Widgets_Components/components/swipe-row/row-action'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { OverstockAuditServices } from '../services/overstockAudit.service'
import { useDepartments } from './results/names'
import type { WantedResults } from './results/result-row'
import { verdicts } from './results/verdicts'

/** The judged items of a department, or of one of its categories. */
export function OverstockAuditItemViewController(screen: Screen<'overstockAuditItemView'>) {
  screen.header(() => ({ title: text('auditResults') }))
  const { wanted } = screen.params
  const departments = useDepartments(screen)

  const items = useAnswer(screen, {
    // Whatever `wanted` holds beside the two lists is spread into the request. codeList comes
    // after it and so wins over a field of the same name.
    ask: ({ deptNbrs, catgNbrs, ...day }: WantedResults & { catgNbrs: readonly string[] }) =>
      OverstockAuditServices.GetDetailOverstockAuditResult({
        user: user.getUser(),
        deptList: deptNbrs,
        catgList: catgNbrs,
        ...day,
        codeList: $stockStatusService.auditCodeList(),
      }),
    whenFailed: 'errCannotRetrieveOverstock',
  })
  // Without the parameter nothing is asked, and the rows stay an empty list.
  if (wanted) void items.ask(wanted)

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
    // Takes the number that parseInt made in the rows, so '00123' reaches the item lookup as 123.
    actions: ({ upc }: { upc: number }): RowAction[] => [
      { name: text('viewDetails'), onTap: () => void $stateLoader.go('item-lookup', { upc }) },
    ],
  }
}
