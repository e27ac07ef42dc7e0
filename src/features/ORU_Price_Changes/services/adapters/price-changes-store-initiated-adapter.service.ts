import { list } from '@/back-end/adapters/base'
import { quantityOf } from '@/core/formats/quantity'

/** Between which prices an item may be sold, as texts. */
export interface PriceLimits {
  minPrice: string
  maxPrice: string
  /** Below it, a manager has to agree to a temporary price. */
  maxCostPrice?: string
}

/** What stands between a new price and its activation. */
export interface TriggeredRule {
  /** A key, or words of the back end. */
  reason: string
  /** How the item has to be counted. Without it, a manager has to agree. */
  screenActionCode?: string
}

export const PriceChangesStoreInitiatedAdapter = {
  adaptCreatePriceChange: (reply: { PriceChangeIdList?: { priceChangeId?: string | string[] } }) =>
    list<string>(reply.PriceChangeIdList?.priceChangeId),

  /** Whatever the reply is called, without one nothing was done. */
  adaptConfirmation(reply: object) {
    if (!Object.keys(reply).length) throw new Error('the reply is empty')
  },

  /** Without limits, any price would pass. */
  adaptPriceLimits(limits: PriceLimits): PriceLimits {
    const isMissing = [limits.minPrice, limits.maxPrice].some((price) => quantityOf(price) === undefined)
    if (isMissing) throw new Error('the reply lacks a limit')
    return limits
  },

  adaptManagerApproval: (reply: { isPCForMgrApproval?: string }): TriggeredRule | null =>
    reply.isPCForMgrApproval === 'true'
      ? { reason: 'priceChangeBelowCostSendingPriceChangeToManagerApproval' }
      : null,

  adaptClearanceRules({
    screenActionCode = '',
    countReason = '',
    currPendCountRequest,
  }: {
    screenActionCode?: string
    countReason?: string
    currPendCountRequest?: string
  }): TriggeredRule | null {
    const asked = { reason: countReason, screenActionCode }
    if (!['CNT', 'SCNT', 'PRT'].includes(screenActionCode)) return asked
    if (currPendCountRequest !== 'NONE') return { reason: 'PRICE_CHANGE', screenActionCode: 'PICNT' }
    return screenActionCode === 'PRT' ? null : asked
  },
}
