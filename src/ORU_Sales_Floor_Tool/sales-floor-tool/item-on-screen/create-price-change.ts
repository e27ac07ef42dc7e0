import { answerTo } from '@/ORU_Mobile/core/ask-back-end'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text, textOrWords } from '@/ORU_Mobile/core/text'
import {
  PriceChangesServicePublic,
  type ItemInStorePricingStatus,
  type SipcPermission,
} from '@/ORU_SOAPClient/services/priceChanges.service.public'
import { $kvBasicPopup } from '@/ORU_Widgets_Components/components/basic-popup/kv-basic-popup'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import type { StockedItem } from '@/ORU_Widgets_Components/widgets/item-inventory-card/stocked-item'

/** Begins a price change that the store makes by itself, or shows the one under way, unless something forbids it. */
export async function createPriceChange({ upc, itemNbr }: StockedItem) {
  const options = { user: user.getUser(), upc, itemNumber: itemNbr }
  const checks = Promise.all([
    PriceChangesServicePublic.checkItemIsPermittedForSIPC(options),
    PriceChangesServicePublic.getItemInStorePricingStatus(options),
  ])
  const answers = await answerTo(checks, () =>
    $kvToastr.error(text('failedToValidateItemForStorePriceChange'), 4000),
  )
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
  void $stateLoader.go('price-changes-store-initiated-landing', {
    upc,
    tpaRejectionReason: permission.checkItemIsPermittedForTpa.rejectedReason,
    storeClearanceRejectionReason: permission.checkItemIsPermittedForStoreClearance.rejectedReason,
  })
}

const ofHomeOffice = 'cannotCreatePriceChangeOnItemWithPendingHomeOfficePriceChange'
const ofMarkdown = 'cannotCreatePriceChangeOnItemWithPendingMkdnException'

/** The key of a text, or words of the back end. */
function reasonAgainst(
  { checkItemIsPermittedForStoreClearance: clearance, checkItemIsPermittedForTpa: temporary }: SipcPermission,
  { PCBlockedStatus: blocked, itemPricingStatus, pendingSIPCItemList }: ItemInStorePricingStatus,
): string | undefined {
  const blockedBy = [blocked.SIPCBlockedStatus, blocked.HOPCBlockedStatus].find(isGiven)
  if (blockedBy) return blockedBy
  const { description } = itemPricingStatus.SIPCStatus
  if (isGiven(description)) {
    const isExpired = description === 'SI_TEMPPRICE' && temporary.rejectedReason === ofMarkdown
    return isExpired ? ofMarkdown : undefined
  }
  if (pendingSIPCItemList?.pendingSIPCItemDetails[0]?.eventType === '5000') {
    return 'itemHasStorePriceChangesForManagerApproval'
  }
  return [clearance.rejectedReason, temporary.rejectedReason].find((reason) => reason === ofHomeOffice)
}

const isGiven = (status?: string) => !!status && status !== 'N/A'
