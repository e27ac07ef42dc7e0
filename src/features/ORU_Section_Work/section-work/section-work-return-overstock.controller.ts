/*
 * Ends the return of overstock: it empties what the section's top stock still holds as returning
 * and then leads on to the outs with the same section.
 */
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { topStockOf } from './stocking/top-stock'
import { logEvent } from './working-a-section/events'
import { useSection } from './working-a-section/use-section'
import { leavingBy } from './working-a-section/way-back'

export function SectionWorkReturnOverstockController(screen: Screen<'sectionWorkReturnOverstock'>) {
  const section = useSection(screen)

  screen.header(() => ({ title: text('sectionWork'), back: leavingBy(() => screens.back()) }))

  return {
    section,

    finish() {
      logEvent('RETURN_OVERSTOCK_FINALIZED', 'CLICKED')
      // This comes before the move, so the next screen starts with nothing left to return.
      topStockOf(section).returning.clear()
      void $stateLoader.go('sectionWorkScanOuts', { work: section })
    },
  }
}
