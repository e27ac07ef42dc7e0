import { list } from '@/back-end/adapters/base'
import { weekNumber } from '@/core/formats/fiscal-week'

export interface NamedDepartment {
  number: number
  /** The key of a text. */
  name?: string
}

export interface AssortmentItem {
  upc: string | number
  legacyId?: string | number
  description: string
  /** In the store's books, once it is known. */
  onHand?: number
}

export interface FeatureItem extends Omit<AssortmentItem, 'legacyId'> {
  itemId: string | number
  setQuantity?: number
  flow?: string | number
  /** The first ten of them. */
  assortmentItems: AssortmentItem[]
  additionalAssortmentCount: number
}

/** One display of merchandise, as the head office plans it for the store. */
export interface FeaturePlan {
  featureId: number
  featureName: string
  eventName: string
  /** The key of a text. */
  fixtureType: string
  /** "New" until it is set. */
  featureStatus: string
  imageUrl?: string
  department?: NamedDepartment
  spaceDepartment?: NamedDepartment
  additionalItemDepartments?: NamedDepartment[] | null
  /** The stars that the associate gave. */
  assessmentId?: number
  featureItems: FeatureItem[]
  /** Fiscal weeks. */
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

/** A lone feature is a list of one, and nothing an empty list. */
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

/** By the day that is written there, whatever the hour and the time zone. */
const weekOf = (dateTime?: string) => (dateTime ? weekNumber(dateTime.slice(0, 10)) : undefined)
