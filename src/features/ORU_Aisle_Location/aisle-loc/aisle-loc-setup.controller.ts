/*
 * Loads both tabs of a section at once and shows the one whose name is kept in the screen's
 * parameters. The reserve tab holds pallets under Tallis and modulars otherwise. A first visit
 * opens the sales floor under Tallis or after an item lookup, and the reserve in other cases.
 * Choosing a tab stores its name, which switches the side and the title, and asks for its rows
 * again.
 */
import { computed } from 'vue'
import type { SectionModular } from '@/back-end/adapters/section-modular'
import { appScope } from '@/core/app-scope'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import type { Pallet } from '../services/adapters/aisleLocation-adapter.service'
import { nameOf, sectionIndicator } from './aisle-location'
import { menuButton, useLocationSearch } from './location-search'
import type { SectionItem } from './section-content/section-items'
import type { SectionTab, Side } from './section-content/side'
import { useModulars } from './section-content/use-modulars'
import { usePallets } from './section-content/use-pallets'
import { useSectionItems } from './section-content/use-section-items'

/** Shows what belongs to one section, in two tabs. */
export function AisleLocSetupController(screen: Screen<'aisleLocSetup'>) {
  const { params } = screen
  const section = params.section!
  const isTallis = appScope.isKorvoOrTallis === 'Tallis'
  const { searchButton } = useLocationSearch(screen)

  const sides = {
    salesFloor: useSectionItems(screen, section),
    reserve: isTallis ? usePallets(screen, section) : useModulars(screen, section),
  }
  // Both are asked for now, because each tab shows its count even while the other is open.
  void sides.salesFloor.rows.ask()
  void sides.reserve.rows.ask()

  // If a scan has replaced another section, the opener is the screen behind that section.
  const opener = screens.front?.state === 'aisleLocSetup' ? screens.behind : screens.front
  // When the associate comes back, the same tab is open.
  params.tab ??= isTallis || opener?.state === 'item-lookup' ? 'salesFloor' : 'reserve'
  // The tab is read from the parameters, so its default has to be set before this is first
  // evaluated.
  const side = computed((): Side<SectionItem | SectionModular | Pallet> => sides[params.tab!])
  const titleOf = (tab: SectionTab) =>
    isTallis ? text(sides[tab].title).toUpperCase() : text(sides[tab].title)

  screen.header(() => ({
    title: titleOf(params.tab!),
    actions: [searchButton(), menuButton('printLabel', print)],
  }))

  // Asking again refreshes the rows and the count, also when the open tab is chosen again.
  function choose(tab: SectionTab) {
    params.tab = tab
    sides[tab].rows.askAgain()
  }

  // The indicator goes along, so the print screen can show the section without loading it.
  const print = () =>
    $stateLoader.go('aisleLocPrint', {
      printOptions: { locID: section.sectionId, indicatorOptions: sectionIndicator(section) },
    })

  return {
    name: nameOf(section),
    tabs: computed(() =>
      (['salesFloor', 'reserve'] as const).map((name) => ({
        name,
        text: titleOf(name).toUpperCase(),
        count: sides[name].rows.answer?.length,
      })),
    ),
    tab: computed(() => params.tab!),
    choose,
    side,
  }
}
