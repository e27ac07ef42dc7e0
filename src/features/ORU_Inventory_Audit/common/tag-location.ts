import type { AuditFloorLocation } from '../services/adapters/annualAudit-adapter.service'
import type { TagZone } from '../services/task.operations'

/** How much of an item's place its row shows: only the aisle, the section and modular too, or nothing. */
export type DisplayTagLocation = 'aisle' | 'alAndModSection' | undefined

/** For a precount, this depends on the fixture type. */
export function displayOfFixture(fixtureType: string): DisplayTagLocation {
  if (fixtureType.includes('TOPSTOCK')) return 'aisle'
  return /BIN|ACTIONALLEY|UNBINNED/.test(fixtureType) ? undefined : 'alAndModSection'
}

/** For a tag, this depends on its zone. */
export function displayOfZone(zoneName: string): DisplayTagLocation {
  if (zoneName.includes('Topstock')) return 'aisle'
  return /Backroom|Action Alley/.test(zoneName) ? undefined : 'alAndModSection'
}

/** For a recount, this depends on the type of the tag's zone. */
export function displayOfRecount(zone?: TagZone): DisplayTagLocation {
  if (zone?.zoneLoc !== 'SALESFLOOR') return
  const { zoneType, zoneName = '' } = zone
  if (zoneType === 'SALESFLOOR_NON_SHELVABLE' && zoneName.includes('Topstock')) return 'aisle'
  if (zoneType === 'OTHERS' || zoneType === 'SECURITY') return 'alAndModSection'
}

/** The text for an item's place. An item without a place shows crosses instead. */
export function shownPlace([place]: readonly AuditFloorLocation[] = [], display: DisplayTagLocation): string {
  if (!display) return ''
  if (display === 'aisle') return place?.aisleTxt ?? 'XX'
  if (!place) return 'XX XXXX-XXXX-XXXX'
  return [place.aisleLocation, place.modulars[0]?.modular].filter(Boolean).join(' ')
}
