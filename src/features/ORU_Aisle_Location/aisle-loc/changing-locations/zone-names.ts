/*
 * Works out which names a new or renamed zone may still take. Configured names replace the
 * built-in ones entirely; without any, isKorvoOrTallis selects either the fixed list below or the
 * letters A to Z. Names already in use are then left out, and the order is kept, so the first free
 * name can serve as a suggestion.
 */
import { configuredValues } from '@/core/app-config'
import { appScope } from '@/core/app-scope'
import type { AisleLocation } from '../aisle-location'

export interface ZoneName {
  name: string
  /** The fixed description of a zone with this name, if there is one. */
  description?: string
}

/** The names that a zone may have, without those that are taken. */
export function freeNames(zones: readonly AisleLocation[]): ZoneName[] {
  // The comparison is exact, so a zone listed in lower case doesn't block the upper-case name.
  const taken = zones.map(({ name }) => name)
  return zoneNames().filter(({ name }) => !taken.includes(name))
}

/** The names come from the store's configuration if it has any. */
function zoneNames(): ZoneName[] {
  // An entry is a name, optionally followed by a colon and a description: A:Front gives both,
  // while B alone leaves the description undefined. Text after a second colon is dropped.
  const configured = configuredValues('@AF-ZONES').map((entry) => {
    const [name, description] = entry.split(':') as [string, string?]
    return { name, description }
  })
  // A single configured entry is enough to switch off the built-in names.
  if (configured.length) return configured
  return appScope.isKorvoOrTallis === 'Tallis'
    ? clubNames
    : [...'ABCDEFGHIJKLMNOPQRSTUVWXYZ'].map((name) => ({ name }))
}

/**
 * Names are unique here but descriptions aren't: Tobacco and Club Pickup occur more than once, so
 * a description can't identify a zone. The letters D to Q have no fixed description.
 */
const clubNames: ZoneName[] = [
  { name: 'A', description: 'First Feature' },
  { name: 'B', description: 'Electronics' },
  { name: 'C', description: 'Hardlines' },
  ...[...'DEFGHIJKLMNOPQ'].map((name) => ({ name })),
  { name: 'R', description: 'Liquor' },
  { name: 'S', description: 'Tobacco' },
  { name: 'T', description: 'Optical' },
  { name: 'U', description: 'Photo' },
  { name: 'V', description: 'Hearing' },
  { name: 'W', description: 'Membership' },
  { name: 'X', description: 'Tire & Battery Center' },
  { name: 'Y', description: 'Café' },
  { name: 'Z', description: 'Registers' },
  { name: '1BAK', description: 'Bakery - Back Room' },
  { name: '2BAK', description: 'Bakery - Freezer' },
  { name: '1CAF', description: 'Café  - Cooler' },
  { name: '2CAF', description: 'Café - Freezer' },
  { name: '1LOC', description: 'Lockup Cages - Front' },
  { name: '2LOC', description: 'Lockup Cages - Other' },
  { name: '1MEA', description: 'Meat - Cooler' },
  { name: '2MEA', description: 'Meat - Freezer' },
  { name: 'BULK', description: 'Club Pickup' },
  { name: 'CLMS', description: 'Claims' },
  { name: 'JWLY', description: 'Jewelry - Backstock' },
  { name: 'PHAR', description: 'Pharmacy - Backstock' },
  { name: 'PROD', description: 'Produce - Cooler/Backroom' },
  { name: 'RECV', description: 'Receiving' },
  { name: 'REST', description: 'Restrooms' },
  { name: '1TBC', description: 'Tire - Backroom (1st Floor)' },
  { name: '2TBC', description: 'Tire -  Backroom (2nd Floor)' },
  { name: 'TOBC', description: 'Tobacco' },
  { name: '1CPU', description: 'Club Pickup' },
  { name: '2CPU', description: 'Club Pickup' },
  { name: '3CPU', description: 'Club Pickup' },
]
