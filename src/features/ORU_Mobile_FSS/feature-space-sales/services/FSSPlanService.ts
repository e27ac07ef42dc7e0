import dayjs from 'dayjs'
import { list } from '@/back-end/adapters/base'
import { url, type WrapperOptions } from '@/back-end/operation'
import { FSSBaseWebservice } from './FSSBaseWebservice'
import {
  readItem,
  readPlan,
  readPlans,
  type FeatureItem,
  type FeaturePlan,
  type NamedDepartment,
  type SentPlan,
} from './feature-plan'

export interface PlanSearch {
  departments: readonly Pick<NamedDepartment, 'number'>[]
  /** The id of a fixture group; "null" means all. */
  fixtureId?: number | string
  /** A day on which the features stand. Only `getList` uses it. */
  startDate?: Date
}

/** An item, and the feature that holds it. */
interface FeatureItemMatch extends FeatureItem {
  isValidItem: boolean
  /** 0 if the item is in no feature. */
  featureId: number
  feature?: FeaturePlan
}

type SentMatch = Omit<FeatureItemMatch, 'feature'> & { feature?: SentPlan | null }

interface Confirmation {
  itemIds: readonly (string | number)[]
  planId?: number
}

export interface ConfirmSetResult {
  featuresScanned: number
  newHomeOfficeFeatures: number
  continuingHomeOfficeFeatures: number
  otherFeatures: number
  /** The items that the service doesn't know. */
  invalidItemIds: (string | number)[]
  /** The numbers of the items that must be marked as being on feature. */
  relatedItems: (string | number)[]
}

/** The features that the head office has planned for the store. */
export const FSSPlanService = {
  getList({ user, startDate, ...search }: WrapperOptions & PlanSearch) {
    const day = startDate ? url`/${dayjs(startDate).format('YYYY-MM-DD')}` : ''
    const path = '/api/feature/list' + day + query(search)
    return FSSBaseWebservice.callService({ user, method: 'GET', path, adapter: readPlans })
  },

  getReadyToSet({ user, ...search }: WrapperOptions & PlanSearch) {
    const path = '/api/feature/list/ready' + query(search)
    return FSSBaseWebservice.callService({ user, method: 'GET', path, adapter: readPlans })
  },

  confirmSet({ user, itemIds, planId }: WrapperOptions & Confirmation) {
    return FSSBaseWebservice.callService({
      user,
      method: 'POST',
      path: '/api/feature/confirm/v2' + (planId ? url`/${planId}` : ''),
      data: { itemIds },
      adapter: readConfirmation,
    })
  },

  getById({ user, featureId }: WrapperOptions & { featureId: string }) {
    const path = url`/api/feature/${featureId}/v2`
    return FSSBaseWebservice.callService({ user, method: 'GET', path, adapter: readPlans })
  },

  /** `itemId` is a UPC or an item number, scanned or typed. */
  getDetails({ user, itemId }: WrapperOptions & { itemId: string }) {
    const path = url`/api/feature/item/${itemId}/v2`
    return FSSBaseWebservice.callService({ user, method: 'GET', path, adapter: readMatches })
  },
}

const readMatches = (sent?: SentMatch | SentMatch[]): FeatureItemMatch[] =>
  list(sent).map((match) => ({
    ...readItem(match),
    isValidItem: match.isValidItem,
    featureId: match.featureId,
    feature: match.feature ? readPlan(match.feature) : undefined,
  }))

const readConfirmation = (sent: Partial<ConfirmSetResult> = {}): ConfirmSetResult => ({
  featuresScanned: sent.featuresScanned ?? 0,
  newHomeOfficeFeatures: sent.newHomeOfficeFeatures ?? 0,
  continuingHomeOfficeFeatures: sent.continuingHomeOfficeFeatures ?? 0,
  otherFeatures: sent.otherFeatures ?? 0,
  invalidItemIds: list(sent.invalidItemIds),
  relatedItems: list(sent.relatedItems),
})

function query({ departments, fixtureId }: PlanSearch) {
  const parts = departments.map(({ number }) => url`departments=${number}`)
  if (fixtureId !== undefined) parts.push(url`fixtureType=${fixtureId}`)
  return parts.length ? `?${parts.join('&')}` : ''
}
