import { appScope } from '@/core/app-scope'
import { scanner } from '@/core/device/scanner'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { $keypressValidation } from '@/kit/fields/keypress-validation'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { typedAsScanned } from '@/shared/items/typed-number'

/** On this screen, scanning an item opens the features that hold it. */
export const openScannedItems = (screen: Screen) => screen.on('scanned', openFeaturesOf)

export const openFeaturesOf = (id = '') => void (id && $stateLoader.go('fss-feature-details', { id }))

/** Does nothing on store devices, which have a scanner of their own. */
export function scanWithCamera() {
  if (appScope.isBYOD) scanner.showCameraBarcodeScanner()
}

/** A search button for items that can't be scanned. */
export const searchButton = (take: (typed: string) => void) => ({
  label: text('searchText'),
  icon: 'search',
  async onTap() {
    const typed = await $kvSearchBar.showSearchBar({
      placeholder: text('enterUpc'),
      inputType: 'number',
      keyPress: $keypressValidation.checkBinAndPallet,
      type: 'validatePallet',
    })
    if (typed) take(await typedAsScanned(typed))
  },
})
