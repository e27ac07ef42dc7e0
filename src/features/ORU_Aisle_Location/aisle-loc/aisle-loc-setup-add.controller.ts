/*
 * Assigns what is scanned or typed to one section. The presence of pallets in the parameters
 * decides between two helpers, which share the title, tip and assign that the rest uses.
 */
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { patterns } from '@/kit/fields/patterns'
import { $kvSearchBar } from '@/kit/search-bar/show-search-bar'
import { typedAsScanned } from '@/shared/items/typed-number'
import { nameOf } from './aisle-location'
import { useNewItems } from './assigning/use-new-items'
import { useNewPallet } from './assigning/use-new-pallet'

/** Adds items to a club's sales floor, one after another, or a pallet to its reserve. */
export function AisleLocSetupAddController(screen: Screen<'aisleLocSetupAdd'>) {
  const { section, pallets } = screen.params
  const items = pallets ? undefined : useNewItems(screen, section!)
  // An empty pallet list is still truthy, so a reserve without pallets gets useNewPallet too.
  const { title, tip, assign } = items ?? useNewPallet(screen, section!, pallets!)

  screen.header(() => ({
    title: text(title),
    actions: [{ label: text('searchText'), icon: 'search', onTap: showSearch }],
  }))
  screen.on('scanned', (scanned) => scanned && assign(scanned))

  async function showSearch() {
    const entered = await $kvSearchBar.showSearchBar({
      placeholder: text(tip),
      inputType: 'number',
      pattern: patterns.numberAndAlpha,
    })
    // A typed item number is first turned into the form a scan would have, while a pallet's is
    // used as entered. Nothing is assigned if the search bar returns nothing.
    if (entered) await assign(items ? await typedAsScanned(entered) : entered)
  }

  return { place: nameOf(section!), items, tip, exit: () => void screens.back() }
}
