import { noneIfEmpty } from '@/back-end/aisle-operation'
import type { ForChange } from '@/back-end/operation'
import { text } from '@/core/text'
import { user } from '@/core/user'
import type { AisleInHand, SectionInHand, ZoneInHand } from '@/shared/aisles/common-aisle-services'
import { AisleLocationServices } from '../services/aisleLocation.service'
import type { IndicatorOptions } from './al-indicator.vue'

/** A zone, an aisle or a section in a list. */
export interface AisleLocation {
  id: string
  /** An aisle has the name "12" and the full name "A 12", for example. */
  name: string
  fullName: string
  /** The number of aisles in a zone, or of sections in an aisle. */
  size?: number
}

/** Returns a name such as "A 12-3". */
export const nameOf = ({ locationName: [zone, aisle, section] }: SectionInHand) =>
  `${zone} ${aisle}-${section}`

/** The id of a zone, an aisle or a section, and its name, such as "A 12-3". */
export interface Place {
  id: string
  name: string
}

export const placeOf = (section: SectionInHand): Place => ({ id: section.sectionId, name: nameOf(section) })

/** A section by its name, with the names of its zone and aisle. */
export const sectionIndicator = ({
  locationName: [zone, aisle, section],
}: SectionInHand): IndicatorOptions => ({
  mainItemText: text('sectionText'),
  mainItemName: section,
  leftItemText: text('zoneText'),
  leftItemName: zone,
  rightItemText: text('aisleText'),
  rightItemName: aisle,
})

/** Sorts names by their number. Names without a number come last, in alphabetical order. */
function byName({ name: one }: AisleLocation, { name: other }: AisleLocation) {
  const [first, second] = [parseInt(one, 10), parseInt(other, 10)]
  if (isNaN(first) && isNaN(second)) return one.localeCompare(other)
  return isNaN(first) ? 1 : isNaN(second) ? -1 : first - second
}

export async function allZones(purpose?: ForChange): Promise<AisleLocation[]> {
  const zones = await noneIfEmpty(AisleLocationServices.GetALAllZones({ user: user.getUser(), ...purpose }))
  return zones.map(({ storeZoneID: id, storeZoneName: name, numberOfAisles = 0 }) => ({
    id,
    name,
    fullName: name,
    size: Number(numberOfAisles),
  }))
}

/** The aisles of a zone, sorted by number. */
export async function aislesOf(
  { zoneId, zoneName }: ZoneInHand,
  purpose?: ForChange,
): Promise<AisleLocation[]> {
  const aisles = AisleLocationServices.ALGetZoneToAisleAssignment({
    user: user.getUser(),
    zoneID: zoneId,
    ...purpose,
  })
  return (await noneIfEmpty(aisles))
    .map(({ aisleID: id, aisleName: name, numberOfSections = 0 }) => ({
      id,
      name,
      fullName: `${zoneName} ${name}`,
      size: Number(numberOfSections),
    }))
    .sort(byName)
}

export async function sectionsOf(
  { aisleId, zoneName, aisleName }: AisleInHand,
  purpose?: ForChange,
): Promise<AisleLocation[]> {
  const sections = AisleLocationServices.GetALAisleToSectionAssignment({
    user: user.getUser(),
    aisleID: aisleId,
    ...purpose,
  })
  return (await noneIfEmpty(sections))
    .map(({ sectionID: id, sectionName: name }) => ({
      id,
      name,
      fullName: `${zoneName} ${aisleName} - ${name}`,
    }))
    .sort(byName)
}

/** The parameters of the screen that prints labels. */
export interface PrintOptions {
  /** The id of a zone, an aisle or a section. */
  locID: string
  indicatorOptions: IndicatorOptions
}
