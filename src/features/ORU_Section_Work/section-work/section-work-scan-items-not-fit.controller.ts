import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { replaceTopStock, returnToTopStock, topStockOf } from './stocking/top-stock'
import { logEvent, reportEdits } from './working-a-section/events'
import { useSection } from './working-a-section/use-section'
import { leavingBy } from './working-a-section/way-back'

/**
 * The associate scans the items that didn't fit on the shelf. They go back to top stock, and their counts can be
 * corrected.
 */
export function SectionWorkScanItemsNotFitController(screen: Screen<'sectionWorkItemsNotfit'>) {
  const section = useSection(screen)
  const topStock = topStockOf(section)

  screen.header(() => ({
    title: text('sectionWork'),
    back: leavingBy(() => screens.returnTo('sectionWorkTopStock')),
  }))
  screen.on('scanned', (upc) => {
    if (!upc) return
    // The label of a place or a printer is no item.
    if (/^\d+$/.test(upc)) void returnToTopStock(section, upc)
    logEvent('DOWNSTOCK_NOT_ALL_FIT', 'SCANNED', { item: { upc } })
    reportEdits()
    void $stateLoader.go('edit-inventory', { upc })
  })

  return {
    section,

    async finish() {
      logEvent('DOWNSTOCK_NOT_FIT_DONE', 'CLICKED')
      const goesOn = await replaceTopStock(section, 'DOWNSTOCK_NOT_FIT_DONE')
      if (goesOn && screen.inFront)
        void $stateLoader.go(topStock.upcs.length ? 'sectionWorkReturnOverstock' : 'sectionWorkScanOuts', {
          work: section,
        })
    },
  }
}
