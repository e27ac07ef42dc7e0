import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { openFeaturesOf, openScannedItems, scanWithCamera, searchButton } from '../core/find-item'

/** Takes an item, to show the features that hold it. */
export function ScanController(screen: Screen) {
  screen.header(() => ({ title: text('scanFeature'), actions: [searchButton(openFeaturesOf)] }))
  openScannedItems(screen)
  return { invitation: 'scanEnterUPC', scanWithCamera } as const
}
