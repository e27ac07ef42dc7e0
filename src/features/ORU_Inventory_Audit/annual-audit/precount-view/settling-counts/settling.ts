import { computed } from 'vue'
import { $stateLoader } from '@/core/screens/state-loader'
import type { CountTaskLocation } from '../../../common/count-task'
import type { ComparedItemInfo } from '../../../common/counted-items'
import { openAuditScreen } from '../../../common/render-time'
import type { SettledItem } from '../../../services/mismatch.operations'
import type { Differences } from '../../widgets/inv-audit-mismatch-list/differences'
import type { CountDetails } from '../count-details'
import { headOfDifferences } from '../counting-items/task-texts'
import { namesOf } from '../details-texts'

/**
 * What a screen shows while the associate chooses which of two counts holds. Corrections in the details take effect
 * here.
 */
export function settling(
  task: CountTaskLocation,
  view: 'audit' | 'recountDesc',
  differences: Differences,
  counters: () => CountDetails['countedTxt'],
) {
  const details = (): CountDetails => ({
    view,
    task,
    items: differences.all,
    countedTxt: counters(),
    display: task.locationDisplayStatus,
    onSaved: (items) => (differences.all = items),
  })
  return {
    task,
    differences,
    head: computed(() => headOfDifferences(task, view, differences.shown.length)),
    names: computed(() => namesOf(details())),
    editDetails: () => openAuditScreen('annualAuditEditDetails', { details: details() }),
    showCrossReferences: ({ itemNbr }: ComparedItemInfo) => $stateLoader.go('items-in-xref', { itemNbr }),
  }
}

/** Turns an item and the count that holds into the record that the back end takes. */
export const settled = (
  { gtin, acctDeptNbr, upcDeptNbr = acctDeptNbr, price, autoAdded }: ComparedItemInfo,
  quantity: number,
): SettledItem => ({ gtin, quantity, upcDeptNbr, price, autoAdded })
