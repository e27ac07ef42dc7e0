import type { BinListEntry } from '@/back-end/adapters/binning'
import { appCache } from '@/core/app-cache'
import { $stateLoader } from '@/core/screens/state-loader'
import { logEvent } from './events'

/** What is worked next: a department, or a section. */
type Work = { deptNbr: string; desc: string } | Record<'sectionID' | 'zone' | 'aisle' | 'section', string>

/** They are to be capped before the work can begin. */
export function showBinsToCap(bins: readonly BinListEntry[], work: Work) {
  logEvent('UNCAPPED_BINS', 'SYSTEM', 'deptNbr' in work ? { departments: [work.deptNbr] } : {})
  appCache().add('bins', bins)
  void $stateLoader.go('backroomToolSwBins', { backState: 'sectionWork', ...work })
}
