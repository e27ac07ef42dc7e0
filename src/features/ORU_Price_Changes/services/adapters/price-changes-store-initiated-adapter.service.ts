import { list } from '@/back-end/adapters/base'
import { quantityOf } from '@/core/formats/quantity'

/** The lowest and highest price for an item, as texts. */
export interface PriceLimits {
  minPrice: string
  maxPrice: string
  /** A manager must approve a temporary price below this one. */
  maxCostPrice?: string
}

/** The rule that keeps a new price from being activated at once. */
export interface TriggeredRule {
  /** The key of a text, or the text itself. */
  reason: string
  /** The kind of count that the item needs. If it is missing, a manager must approve the price. */
  screenActionCode?: string
}

export const PriceChangesStoreInitiatedAdapter = {
  /** A reply without its element doesn't tell whether the price change was created. */
  adaptCreatePriceChange(reply: {
    createPriceChangeResponse?: { PriceChangeIdList?: { priceChangeId?: string | string[] } }
  }) {
    if (!('createPriceChangeResponse' in reply)) throw new Error('the reply lacks the price change')
    return list<string>(reply.createPriceChangeResponse?.PriceChangeIdList?.priceChangeId)
  },

  /** Without limits, any price would be accepted. */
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
