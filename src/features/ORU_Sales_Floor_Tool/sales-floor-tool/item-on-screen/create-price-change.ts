/*
 * Runs the checks for a price change by the store and picks one of three ways on: a popup with the
 * reason against it, the review screen for a change under way, or the landing screen for a new
 * one. The reason is looked at first, so a change under way that is also forbidden ends in the
 * popup.
 */
import { $kvToastr } from '@/core/overlays/toastr'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, textOrWords } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import type { StockedItem } from '@/shared/items/item-inventory-card/stocked-item'
import { checkPriceChange, isGiven, reasonAgainst } from '@/shared/price-changes/price-change-permission'

/**
 * Starts a price change by the store, or shows the one under way. If something forbids it, tells the associate why.
 */
export async function createPriceChange({ upc, itemNbr }: StockedItem) {
  const answers = await answerTo(checkPriceChange({ upc, itemNumber: itemNbr }), () =>
    $kvToastr.error(text('failedToValidateItemForStorePriceChange'), 4000),
  )
  // The checks failed and the toast above has told the associate.
  if (!answers) return

  const [permission, status] = answers
  const reason = reasonAgainst(permission, status)
  if (reason) {
    return void $kvBasicPopup.show({ title: text('priceChangeNotAllowed'), msg: textOrWords(reason) })
  }
  const { description, startDate, endDate } = status.itemPricingStatus.SIPCStatus
  if (isGiven(description)) {
    return void $stateLoader.go('price-changes-store-initiated-review', {
      upc,
      startDate,
      endDate,
      sipcDescription: description,
      xrefIsAligned: status.homeOfficeBasePriceAligned,
    })
  }
  // One kind of price change can be rejected while the other is still possible, so both reasons go
  // along.
  void $stateLoader.go('price-changes-store-initiated-landing', {
    upc,
    tpaRejectionReason: permission.checkItemIsPermittedForTpa.rejectedReason,
    storeClearanceRejectionReason: permission.checkItemIsPermittedForStoreClearance.rejectedReason,
  })
}
