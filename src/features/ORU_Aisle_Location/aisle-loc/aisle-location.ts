import { failedWith, hasStatus } from '@/back-end/service-error'
import { text } from '@/core/text'
import type { SectionInHand } from '@/shared/aisles/common-aisle-services'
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
  mainItemName: section,
  leftItemText: text('zoneText'),
  leftItemName: zone,
  rightItemText: text('aisleText'),
  rightItemName: aisle,
})

/** The back end reports an empty list as a failure. */
export async function noneIfEmpty<T>(list: Promise<T[]>): Promise<T[]> {
  try {
    return await list
  } catch (failure) {
    if (failedWith(failure, 100) || hasStatus(failure, 404)) return []
    throw failure
  }
}

/** By number; what has none comes last, by its text. */
export function byName({ name: one }: AisleLocation, { name: other }: AisleLocation) {
  const [first, second] = [parseInt(one, 10), parseInt(other, 10)]
  if (isNaN(first) && isNaN(second)) return one.localeCompare(other)
  return isNaN(first) ? 1 : isNaN(second) ? -1 : first - second
}

/** What is handed to the screen that prints labels. */
export interface PrintOptions {
  /** The id of a zone, an aisle or a section. */
  locID: string
  indicatorOptions: IndicatorOptions
}
