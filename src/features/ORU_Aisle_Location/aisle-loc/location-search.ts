import type { HeaderAction, Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, type TextKey } from '@/core/text'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { $kvContextMenu } from '@/kit/dialogs/show-context-menu'
import { $keypressValidation } from '@/kit/fields/keypress-validation'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'

/** Opens a location when its label is scanned, or when its name is typed into the search bar. */
export function useLocationSearch(screen: Screen) {
  screen.on('scanned', (label) => label && openLocation(label))
  return {
    searchButton: (): HeaderAction => ({ label: text('searchText'), icon: 'search', onTap: showSearch }),
  }
}

async function showSearch() {
  const entered = await $kvSearchBar.showSearchBar({
    placeholder: text('searchLocation'),
    inputType: 'text',
    keyPress: $keypressValidation.checkBinAndPallet,
    type: 'validateLoc',
  })
  if (isLocationName(entered)) await openLocation(entered)
  else void $kvBasicPopup.show({ msg: text('errInvalidALLabel') })
}

/** Only the first part, the name of a zone, may begin with a letter. */
export const isLocationName = (entered: string) =>
  !!entered.trim() &&
  entered.length <= 11 &&
  entered.split('-').filter((part) => isNaN(parseInt(part, 10))).length < 2

async function openLocation(location: string) {
  const place = await $commonAisleServices.navigateToLocation(location)
  // The screen may already show another location of the same kind.
  if (place) await $stateLoader.go(place.state, place.params, { reload: true })
}

/** A header menu with a single entry. */
export const menuButton = (name: TextKey, onTap: () => unknown): HeaderAction => ({
  label: text('moreText'),
  icon: 'more',
  onTap: () => $kvContextMenu.showContextMenu({ menuOptions: [{ desc: text(name), onTap }] }),
})
