/*
 * Runs the step in which items from the cart go onto the shelf. `itemsNotFit` leads to the screen
 * for leftovers and saves nothing, while `finish` saves the section's shared top stock and then
 * opens the scanning of outs.
 */
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { replaceTopStock, topStockOf } from './stocking/top-stock'
import { logEvent } from './working-a-section/events'
import { useSection } from './working-a-section/use-section'
import { leavingBy } from './working-a-section/way-back'

/** The associate stocks the shelf from the cart. Scanning an item shows where it belongs. */
export function SectionWorkStockShelfController(screen: Screen<'sectionWorkStockShelf'>) {
  const section = useSection(screen)

  screen.header(() => ({ title: text('sectionWork'), back: leavingBy(() => screens.back()) }))
  screen.on('scanned', (upc) => void (upc && $stateLoader.go('item-lookup', { upc })))

  return {
    section,

    itemsNotFit() {
      logEvent('DOWNSTOCK_NOT_ALL_FIT', 'CLICKED')
      void $stateLoader.go('sectionWorkItemsNotfit', { work: section })
    },

    async finish() {
      logEvent('DOWNSTOCK_ALL_FIT', 'CLICKED')
      const topStock = topStockOf(section)
      // What was returning has fitted on the shelf after all, so it leaves the list before saving:
      // of 1, 2 and 3 with 2 returning, 1 and 3 remain.
      topStock.upcs = topStock.upcs.filter((upc) => !topStock.returning.has(upc))
      const goesOn = await replaceTopStock(section, 'DOWNSTOCK_ALL_FIT')
      // The associate may have left this screen while the save was running.
      if (goesOn && screen.inFront) void $stateLoader.go('sectionWorkScanOuts', { work: section })
    },
  }
}
