/*
 * Decides whether the store may change an item's price. `checkPriceChange` reads two answers side
 * by side and fails if either read fails. They come in the order in which `reasonAgainst` takes
 * them, and its first matching rule wins. Undefined means that no reason was found.
 */
import {
  PriceChangesServicePublic,
  type ItemInStorePricingStatus,
  type SipcPermission,
} from '@/back-end/operations/price-changes'
import { user } from '@/core/user'

/** Reads the data that `reasonAgainst` needs. */
export function checkPriceChange(item: { upc: string | number; itemNumber: string }) {
  const options = { user: user.getUser(), ...item }
  return Promise.all([
    PriceChangesServicePublic.checkItemIsPermittedForSIPC(options),
    PriceChangesServicePublic.getItemInStorePricingStatus(options),
  ])
}

const ofHomeOffice = 'cannotCreatePriceChangeOnItemWithPendingHomeOfficePriceChange'
const ofMarkdown = 'cannotCreatePriceChangeOnItemWithPendingMkdnException'

/** The reason against a price change by the store: the key of a text, or a message of the back end. */
export function reasonAgainst(
  { checkItemIsPermittedForStoreClearance: clearance, checkItemIsPermittedForTpa: temporary }: SipcPermission,
  { PCBlockedStatus: blocked, itemPricingStatus, pendingSIPCItemList }: ItemInStorePricingStatus,
): string | undefined {
  // With 'N/A' in the first status and a message in the second, the second is returned.
  const blockedBy = [blocked.SIPCBlockedStatus, blocked.HOPCBlockedStatus].find(isGiven)
  if (blockedBy) return blockedBy
  const { description } = itemPricingStatus.SIPCStatus
  // A given description ends the search here, even without a reason, so the pending changes below
  // don't count.
  if (isGiven(description)) {
    const isExpired = description === 'SI_TEMPPRICE' && temporary.rejectedReason === ofMarkdown
    return isExpired ? ofMarkdown : undefined
  }
  if (pendingSIPCItemList?.pendingSIPCItemDetails[0]?.eventType === '5000') {
    return 'itemHasStorePriceChangesForManagerApproval'
  }
  // Other rejections are not reported here.
  return [clearance.rejectedReason, temporary.rejectedReason].find((reason) => reason === ofHomeOffice)
}

export const isGiven = (status?: string) => !!status && status !== 'N/A'
