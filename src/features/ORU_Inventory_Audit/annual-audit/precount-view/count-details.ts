import type { CountTaskLocation } from '../../common/count-task'
import type { ComparedItemInfo } from '../../common/counted-items'
import type { DisplayTagLocation } from '../../common/tag-location'
import type { DetailsView } from '../widgets/inv-audit-discrepancy-edit/shown-counts'

/** What was counted in a task, item by item, to be read or corrected. */
export interface CountDetails {
  view: DetailsView
  task: Partial<CountTaskLocation>
  items: readonly ComparedItemInfo[]
  /** The names of the two counts, such as service and store. */
  countedTxt?: { first: string; second: string }
  display?: DisplayTagLocation
  /** Called with all items when the associate saves. Corrected items have their new second count. */
  onSaved?: (items: ComparedItemInfo[]) => void
}
