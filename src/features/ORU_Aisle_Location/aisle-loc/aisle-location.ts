import { noneIfEmpty } from '@/back-end/aisle-operation'
import type { ForChange } from '@/back-end/operation'
import { text } from '@/core/text'
import { user } from '@/core/user'
import type { AisleInHand, SectionInHand, ZoneInHand } from '@/shared/aisles/common-aisle-services'
import { AisleLocationServices } from '../services/aisleLocation.service'
import type { IndicatorOptions } from './al-indicator.vue'

/** A zone, an aisle or a section, as its screen lists it. */
export interface AisleLocation {
  id: string
  /** Such as "12" for an aisle, and in full "A 12". */
  name: string
  fullName: string
  /** How many aisles or sections it has. */
  size?: number
}

/** Such as "A 12-3". */
export const nameOf = ({ locationName: [zone, aisle, section] }: SectionInHand) =>
  `${zone} ${aisle}-${section}`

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

/** By number; what has none comes last, by its text. */
function byName({ name: one }: AisleLocation, { name: other }: AisleLocation) {
  const [first, second] = [parseInt(one, 10), parseInt(other, 10)]
  if (isNaN(first) && isNaN(second)) return one.localeCompare(other)
  return isNaN(first) ? 1 : isNaN(second) ? -1 : first - second
}

export async function allZones(purpose?: ForChange): Promise<AisleLocation[]> {
  const zones = await noneIfEmpty(AisleLocationServices.GetALAllZones({ user: user.getUser(), ...purpose }))
  return zones.map(({ storeZoneID: id, storeZoneName: name, numberOfAisles }) => ({
    id,
    name,
    fullName: name,
    size: Number(numberOfAisles),
  }))
}

/** By their numbers. */
export async function aislesOf({ zoneId }: ZoneInHand, purpose?: ForChange): Promise<AisleLocation[]> {
  const aisles = AisleLocationServices.ALGetZoneToAisleAssignment({
    user: user.getUser(),
    zoneID: zoneId,
    ...purpose,
  })
  return (await noneIfEmpty(aisles))
    .map(({ aisleID: id, aisleName: name, zoneName, numberOfSections }) => ({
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

/** What is handed to the screen that prints labels. */
export interface PrintOptions {
  /** The id of a zone, an aisle or a section. */
  locID: string
  indicatorOptions: IndicatorOptions
}
