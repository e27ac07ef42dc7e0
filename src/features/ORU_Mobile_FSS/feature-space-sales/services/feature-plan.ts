import { list } from '@/back-end/adapters/base'
import { weekNumber } from '@/core/formats/fiscal-week'

export interface NamedDepartment {
  number: number
  /** The key of the text with the department's name. */
  name?: string
}

export interface AssortmentItem {
  upc: string | number
  legacyId?: string | number
  description: string
  /** The on-hand quantity in the store. Undefined until it has loaded. */
  onHand?: number
}

export interface FeatureItem extends Omit<AssortmentItem, 'legacyId'> {
  itemId: string | number
  setQuantity?: number
  flow?: string | number
  /** The first ten items of the assortment. */
  assortmentItems: AssortmentItem[]
  additionalAssortmentCount: number
}

/** A feature is a display of merchandise that the head office plans for the store. */
export interface FeaturePlan {
  featureId: number
  featureName: string
  eventName: string
  /** The key of the text with the fixture's name. */
  fixtureType: string
  /** "New" until the feature is set. */
  featureStatus: string
  imageUrl?: string
  department?: NamedDepartment
  spaceDepartment?: NamedDepartment
  additionalItemDepartments?: NamedDepartment[] | null
  /** The number of stars from the associate's rating. */
  assessmentId?: number
  featureItems: FeatureItem[]
  /** The first and last fiscal week of the feature. */
  startKVWeek?: number
  endKVWeek?: number
}

type SentItem = Omit<FeatureItem, 'assortmentItems' | 'additionalAssortmentCount'> & {
  assortmentItems?: AssortmentItem[] | null
}

export type SentPlan = Omit<FeaturePlan, 'featureItems' | 'startKVWeek' | 'endKVWeek'> & {
  startDate?: string
  endDate?: string
  featureItems?: SentItem[] | null
}

const MOST_SHOWN = 10

/** The service sends a single feature without a list, and nothing if there is none. */
export const readPlans = (sent: SentPlan | SentPlan[] | undefined): FeaturePlan[] => list(sent).map(readPlan)

export const readPlan = ({ startDate, endDate, featureItems, ...plan }: SentPlan): FeaturePlan => ({
  ...plan,
  startKVWeek: weekOf(startDate),
  endKVWeek: weekOf(endDate),
  featureItems: list(featureItems).map(readItem),
})

export function readItem(item: SentItem): FeatureItem {
  const all = list(item.assortmentItems)
  return {
    ...item,
    assortmentItems: all.slice(0, MOST_SHOWN),
    additionalAssortmentCount: Math.max(0, all.length - MOST_SHOWN),
  }
}

/** Reads only the date, as the time and the time zone could shift it to another day. */
const weekOf = (dateTime?: string) => (dateTime ? weekNumber(dateTime.slice(0, 10)) : undefined)
