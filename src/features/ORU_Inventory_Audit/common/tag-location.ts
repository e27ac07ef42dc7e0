import type { AuditFloorLocation } from '../services/adapters/annualAudit-adapter.service'
import type { TagZone } from '../services/task.operations'

/** How much of its place an item's row shows: the aisle alone, the section and modular too, or nothing. */
export type DisplayTagLocation = 'aisle' | 'alAndModSection' | undefined

/** By the fixture of a precount. */
export function displayOfFixture(fixtureType: string): DisplayTagLocation {
  if (fixtureType.includes('TOPSTOCK')) return 'aisle'
  return /BIN|ACTIONALLEY|UNBINNED/.test(fixtureType) ? undefined : 'alAndModSection'
}

/** By the zone of a tag. */
export function displayOfZone(zoneName: string): DisplayTagLocation {
  if (zoneName.includes('Topstock')) return 'aisle'
  return /Backroom|Action Alley/.test(zoneName) ? undefined : 'alAndModSection'
}

/** By the zone in which a tag is recounted. */
export function displayOfRecount(zone?: TagZone): DisplayTagLocation {
  if (zone?.zoneLoc !== 'SALESFLOOR') return
  const { zoneType, zoneName } = zone
  if (zoneType === 'SALESFLOOR_NON_SHELVABLE' && zoneName.includes('Topstock')) return 'aisle'
  if (zoneType === 'OTHERS' || zoneType === 'SECURITY') return 'alAndModSection'
}

/** An item's place as its row shows it. What stands nowhere has crosses. */
export function shownPlace([place]: readonly AuditFloorLocation[] = [], display: DisplayTagLocation): string {
  if (!display) return ''
  if (display === 'aisle') return place?.aisleTxt ?? 'XX'
  if (!place) return 'XX XXXX-XXXX-XXXX'
  return [place.aisleLocation, place.modulars[0]?.modular].filter(Boolean).join(' ')
}
