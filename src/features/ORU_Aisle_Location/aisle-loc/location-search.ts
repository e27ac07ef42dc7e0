import type { HeaderAction, Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, type TextKey } from '@/core/text'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { $kvContextMenu } from '@/kit/dialogs/show-context-menu'
import { $keypressValidation } from '@/kit/fields/keypress-validation'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'

/** A scanned label leads to its location, whatever location is in front. So does a name that is typed into the search bar. */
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

/** Only a zone's name begins with a letter. */
export const isLocationName = (entered: string) =>
  !!entered.trim() &&
  entered.length <= 11 &&
  entered.split('-').filter((part) => isNaN(parseInt(part, 10))).length < 2

async function openLocation(location: string) {
  const place = await $commonAisleServices.navigateToLocation(location)
  // It may be another location on the same screen.
  if (place) await $stateLoader.go(place.state, place.params, { reload: true })
}

/** The header's menu with its one entry. */
export const menuButton = (name: TextKey, onTap: () => unknown): HeaderAction => ({
  label: text('moreText'),
  icon: 'more',
  onTap: () => $kvContextMenu.showContextMenu({ menuOptions: [{ desc: text(name), onTap }] }),
})
