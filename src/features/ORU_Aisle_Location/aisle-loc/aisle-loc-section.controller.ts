/*
 * Shows the sections of one aisle and lets the associate add, change or open them. A listed
 * location has only its own name, so it is first joined with the names of its zone and aisle. That
 * full form feeds both the indicator and the screen that opens for a section.
 */
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
import { sectionIndicator, sectionsOf, type AisleLocation } from './aisle-location'
import { addSections } from './changing-locations/add-sections'
import { useLocations } from './changing-locations/use-locations'
import { menuButton, useLocationSearch } from './location-search'
import { leaveWithout } from './telling'

export function AisleLocSectionController(screen: Screen<'aisleLocSection'>) {
  const aisle = screen.params.aisle!
  const { zoneName, aisleName } = aisle
  const { searchButton } = useLocationSearch(screen)

  // Section 3 of aisle 12 in zone A gets the names ['A', '12', '3'], in this order.
  const inHand = ({ id, name }: AisleLocation): SectionInHand => ({
    sectionId: id,
    locationName: [zoneName, aisleName, name],
  })
  const { list, menu } = useLocations(screen, {
    kind: 'section',
    load: (purpose) => sectionsOf(aisle, purpose),
    whenFailed: leaveWithout(screen, 'AlGetSecError'),
    supportId: 'UserJobCodeSectionErrID',
    indicatorOf: (location) => sectionIndicator(inHand(location)),
  })

  // An empty array is truthy, so the first section of an empty aisle can be added too, with a
  // length of 0.
  const add = () => list.answer && addSections(aisle, list.answer.length, list.askAgain)

  screen.header(() => ({
    title: `${zoneName}${aisleName} - ${text('sectionsText')}`,
    actions: [searchButton(), menuButton('sectionAddText', add)],
  }))

  return {
    list,
    counted: 'sectionsText' as const,
    parts: undefined,
    none: 'aisleNoSectionInAisle' as const,
    menu,
    open: (location: AisleLocation) => void $stateLoader.go('aisleLocSetup', { section: inHand(location) }),
  }
}
