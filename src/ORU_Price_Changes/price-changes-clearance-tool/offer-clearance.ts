/*
 * Checks whether an item may go on clearance and, if so, asks the associate to confirm. The
 * answers to one permission check arrive as a pair, the permission and the item's status, and the
 * function ends quietly when there are none. A refusal ends in a message, a yes in the creation
 * screen.
 */
import { answerTo } from '@/ORU_Mobile/core/ask-back-end'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text } from '@/ORU_Mobile/core/text'
import { checkPriceChange, isGiven, reasonAgainst } from '@/ORU_Mobile/services/price-change-permission'
import { $kvModal } from '@/ORU_Widgets_Components/components/modal/kv-modal'
import type { PricedItem } from '../services/adapters/priced-item'
import { storeKinds } from '../services/business-services/price-changes-store-initiated.business-service'
import { tell } from '../services/telling'

/** Offers to put an item on clearance for which no clearance work waits. */
export async function offerClearance({ upc, itemNumber }: PricedItem) {
  const answers = await answerTo(checkPriceChange({ upc, itemNumber }), () => {})
  if (!answers) return
  const [permission, status] = answers
  // One ground is enough, and a refusal shows the same message whichever ground it was. An item
  // whose status already has a SIPC description is refused even when the permission gives no
  // reason against it.
  const isBlocked =
    reasonAgainst(permission, status) ||
    isGiven(status.itemPricingStatus.SIPCStatus.description) ||
    permission.checkItemIsPermittedForStoreClearance.rejectedReason
  if (isBlocked) return tell('noPendingClearanceWorkForItem')
  $kvModal.start({
    title: text('createStoreClearanceQuestion'),
    content: text('createStoreClearanceQuestionDetailed'),
    hasTwoButtons: true,
    leftBtnText: text('noText').toUpperCase(),
    rightBtnText: text('yesText').toUpperCase(),
    // Spreading the kind passes priceChangeType SI_CLEARANCE and pricingEventNumber 2030 beside
    // the upc.
    rightBtnAction: () =>
      void $stateLoader.go('price-changes-store-initiated-creation', { upc, ...storeKinds.clearance }),
  })
}
