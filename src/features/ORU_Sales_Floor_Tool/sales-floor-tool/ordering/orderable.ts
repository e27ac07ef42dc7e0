import type { ManualOrderableStatus } from '@/back-end/adapters/item-details'
import { failedWith } from '@/back-end/service-error'
import { text, type TextKey } from '@/core/text'

export const isOrderable = ({ orderable, authorityDetails }: ManualOrderableStatus) =>
  orderable === 'true' && authorityDetails?.isUserAuthorizedToOrder === 'true'

const isRefused = ({ authorityDetails }: ManualOrderableStatus) =>
  authorityDetails?.isUserAuthorizedToOrder === 'false'

/** Why an associate cannot order an item now. */
export function reasonAgainst(status: ManualOrderableStatus) {
  const said = isRefused(status) ? notAllowed : (reasons[status.reasonCode ?? ''] ?? notOrderable)
  return said.map((key) => text(key)).join('')
}

const notOrderable: TextKey[] = ['itemNotOrderable']
const notAllowed: TextKey[] = ['itemNotOrderable', 'permissionDenied']
const notReplenished: TextKey[] = ['itemNotReplenishable']

/** The texts for the reason codes of the back end. */
const reasons: Record<string, TextKey[]> = {
  '-29': ['useTarvik'],
  '-30': notReplenished,
  '-31': notReplenished,
  '-33': ['blockedWithReviewDate'],
  '-34': ['orderPending'],
  '-37': notReplenished,
  '-39': ['itemInactive'],
  '-40': notReplenished,
  '-41': ['itemNotOrderable', 'blockedForOrder'],
  '-42': ['orderPending'],
  '-44': ['itemIsOnRecall'],
  '-381': notReplenished,
  '-382': notReplenished,
  '-383': notReplenished,
  '-384': ['itemNotOrderable', 'itemDeleted'],
  '-385': ['itemNotOrderable', 'itemDeleted'],
  '-386': notReplenished,
  '-387': notReplenished,
}

/** When the system reviews a blocked item again. Only the description in the reply contains that date. */
export function nextReview(status: ManualOrderableStatus) {
  if (isRefused(status) || status.reasonCode !== '-33') return
  const { reasonDescription = '' } = status
  const [, date] = /date is \[([^\]]+)\]/.exec(reasonDescription) ?? []
  const [, days] = /time is (\S+) d/.exec(reasonDescription) ?? []
  if (date && days) return text('nextReviewDate', { '###': date, '^^^': days })
}

/** The status to show if the request for it failed. */
export const statusAfter = (failure: unknown): ManualOrderableStatus => ({
  orderable: 'false',
  authorityDetails: failedWith(failure, 401) ? { isUserAuthorizedToOrder: 'false' } : undefined,
})
