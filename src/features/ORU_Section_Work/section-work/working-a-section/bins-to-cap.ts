import type { BinListEntry } from '@/back-end/adapters/binning'
import { $stateLoader } from '@/core/screens/state-loader'
import { leftFor } from '@/shared/left-for'
import { logEvent } from './events'

/** The department or section that the associate is about to work. */
type Work = { deptNbr: string; desc: string } | Record<'sectionID' | 'zone' | 'aisle' | 'section', string>

/** Shows the bins that must be capped before the work can begin. */
export function showBinsToCap(bins: readonly BinListEntry[], work: Work) {
  logEvent('UNCAPPED_BINS', 'SYSTEM', 'deptNbr' in work ? { departments: [work.deptNbr] } : {})
  leftFor.backroomTool.leave(bins)
  void $stateLoader.go('backroomToolSwBins', { backState: 'sectionWork', ...work })
}
