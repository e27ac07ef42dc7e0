/*
 * Checks permission and pricing status together, then leads to one of three ends: a popup with the
 * reason against, the review of a change already under way, or the landing screen for a new one.
 * The checks run in that order, so a forbidden item never reaches either screen. If the checks
 * themselves fail, a toast says so and nothing else happens.
 */
import { answerTo } from '@/ORU_Mobile/core/ask-back-end'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text, textOrWords } from '@/ORU_Mobile/core/text'
import { checkPriceChange, isGiven, reasonAgainst } from '@/ORU_Mobile/services/price-change-permission'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import type { StockedItem } from '@/ORU_Widgets_Components/widgets/item-inventory-card/stocked-item'

/** Begins a price change that the store makes by itself, or shows the one under way, unless something forbids it. */
export async function createPriceChange({ upc, itemNbr }: StockedItem) {
  const answers = await answerTo(checkPriceChange({ upc, itemNumber: itemNbr }), () =>
    $kvToastr.error(text('failedToValidateItemForStorePriceChange'), 4000),
  )
  if (!answers) return

  const [permission, status] = answers
  const reason = reasonAgainst(permission, status)
  if (reason) {
    return void $kvBasicPopup.show({ title: text('priceChangeNotAllowed'), msg: textOrWords(reason) })
  }
  const { description, startDate, endDate } = status.itemPricingStatus.SIPCStatus
  // A description in the status marks a change under way, whose dates and description are handed
  // to the review.
  if (isGiven(description)) {
    return void $stateLoader.go('price-changes-store-initiated-review', {
      upc,
      startDate,
      endDate,
      sipcDescription: description,
      xrefIsAligned: status.homeOfficeBasePriceAligned,
    })
  }
  // Rejection reasons for a single kind of change do not block here; they travel along to the
  // landing screen.
  void $stateLoader.go('price-changes-store-initiated-landing', {
    upc,
    tpaRejectionReason: permission.checkItemIsPermittedForTpa.rejectedReason,
    storeClearanceRejectionReason: permission.checkItemIsPermittedForStoreClearance.rejectedReason,
  })
}
