import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { openFeaturesOf, openScannedItems, scanWithCamera, searchButton } from '../core/find-item'

/** Asks for a scan, and opens the features that hold the item. */
export function ScanController(screen: Screen) {
  screen.header(() => ({ title: text('scanFeature'), actions: [searchButton(openFeaturesOf)] }))
  openScannedItems(screen)
  return { invitation: 'scanEnterUPC', scanWithCamera } as const
}
