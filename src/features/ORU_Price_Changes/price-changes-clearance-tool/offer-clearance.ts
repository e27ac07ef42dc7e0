/*
 * Checks whether the store may put an item on clearance, then either says that no clearance work
 * is pending or asks the associate to create one. Nothing is changed here: a yes leads to the
 * creation screen with the item and the clearance kind filled in.
 */
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { $kvModal } from '@/kit/dialogs/modal'
import { checkPriceChange, isGiven, reasonAgainst } from '@/shared/price-changes/price-change-permission'
import type { PricedItem } from '../services/adapters/priced-item'
import { storeKinds } from '../services/business-services/price-changes-store-initiated.business-service'
import { tellNone } from '../services/telling'

/** If an item has no pending clearance work, offers to put it on clearance. */
export async function offerClearance({ upc, itemNumber }: PricedItem) {
  const answers = await answerTo(checkPriceChange({ upc, itemNumber }), () => {})
  // Without an answer the offer ends quietly, as the failure handler above tells nothing.
  if (!answers) return
  const [permission, status] = answers
  // One reason is enough to block. The associate sees the same message for each of them, not the
  // reason itself.
  const isBlocked =
    reasonAgainst(permission, status) ||
    isGiven(status.itemPricingStatus.SIPCStatus.description) ||
    permission.checkItemIsPermittedForStoreClearance.rejectedReason
  if (isBlocked) return tellNone('noPendingClearanceWorkForItem')
  $kvModal.start({
    title: text('createStoreClearanceQuestion'),
    content: text('createStoreClearanceQuestionDetailed'),
    hasTwoButtons: true,
    leftBtnText: text('noText').toUpperCase(),
    rightBtnText: text('yesText').toUpperCase(),
    rightBtnAction: () =>
      void $stateLoader.go('price-changes-store-initiated-creation', { upc, ...storeKinds.clearance }),
  })
}
