/*
 * Serves the screen for returning overstock: it gives the page the section in hand, and finishing
 * reports the click and then opens sectionWorkScanOuts.
 */
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import { logEvent } from './working-a-section/events'
import { useSection } from './working-a-section/section-in-hand'
import { leavingBy } from './working-a-section/way-back'

export function SectionWorkReturnOverstockController(screen: Screen<'sectionWorkReturnOverstock'>) {
  const section = useSection(screen)

  screen.header(() => ({ title: text('sectionWork'), back: leavingBy(() => screens.back()) }))

  return {
    section,

    finish() {
      // Reported before the move, because logEvent reads the state of the front screen at the
      // moment it is called.
      logEvent('RETURN_OVERSTOCK_FINALIZED', 'CLICKED')
      void $stateLoader.go('sectionWorkScanOuts')
    },
  }
}
