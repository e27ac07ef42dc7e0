import { appScope } from '@/ORU_Mobile/core/app-scope'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import { $keypressValidation } from '@/ORU_Mobile/services/keypress-validation.service'
import { scanner } from '@/ORU_Widgets_Components/components/peripheral/scanner'
import { $kvSearchBar } from '@/ORU_Widgets_Components/components/search-bar/kv-search-bar.service'

/** Whatever is scanned there shows the features that hold it. */
export const openScannedItems = (screen: Screen) => screen.on('scanned', openFeaturesOf)

export const openFeaturesOf = (id = '') => void (id && $stateLoader.go('fss-feature-details', { id }))

/** Store devices have a scanner of their own. */
export function scanWithCamera() {
  if (appScope.isBYOD) scanner.showCameraBarcodeScanner()
}

/** Takes an item that is typed, where there is nothing to scan. */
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
    if (typed) take(typed)
  },
})
