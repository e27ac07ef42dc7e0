/*
 * Shows the aisles of one zone and lets the associate add, change or open them. The shared
 * location list is given the loader, the failure message and the texts for one aisle, and hands
 * back the list and its menu. Choosing an aisle passes it on to the screen of its sections.
 */
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { tellAndLeave } from '@/kit/telling'
import { aislesOf, type AisleLocation } from './aisle-location'
import { addAisle } from './changing-locations/add-sections'
import { useLocations } from './changing-locations/use-locations'
import { menuButton, useLocationSearch } from './location-search'

export function AisleLocAisleController(screen: Screen<'aisleLocAisle'>) {
  const zone = screen.params.zone!
  const { zoneName } = zone
  const { searchButton } = useLocationSearch(screen)

  const { list, menu } = useLocations(screen, {
    kind: 'aisle',
    load: (purpose) => aislesOf(zone, purpose),
    whenFailed: () => void tellAndLeave(screen, `${zoneName} ${text('errAislesInZone')}`),
    supportId: 'UserJobCodeAisleErrID',
    indicatorOf: ({ name, size }) => ({
      mainItemText: text('aisleText'),
      mainItemName: name,
      leftItemText: text('zoneText'),
      leftItemName: zoneName,
      rightItemText: text('sectionsText'),
      rightItemName: String(size),
    }),
    lag: 750,
  })

  // Nothing is added until the list has been answered, because addAisle needs the present aisles.
  // The list is asked for again half a second after addAisle calls back.
  const add = () => list.answer && addAisle(zone, list.answer, () => setTimeout(list.askAgain, 500))

  screen.header(() => ({
    title: `${zoneName} - ${text('aislesText')}`,
    actions: [searchButton(), menuButton('aisleAddText', add)],
  }))

  return {
    list,
    counted: 'aislesText' as const,
    parts: 'sectionsText' as const,
    none: 'aisleNoAisleInZone' as const,
    menu,
    // The zone's name goes along because the sections screen puts it in its title.
    open: ({ id: aisleId, name: aisleName }: AisleLocation) =>
      void $stateLoader.go('aisleLocSection', { aisle: { zoneName, aisleId, aisleName } }),
  }
}
