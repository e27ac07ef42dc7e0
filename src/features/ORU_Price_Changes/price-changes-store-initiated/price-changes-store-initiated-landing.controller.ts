/*
 * Loads an item and offers two reasons for a price change by the store: clearance or a temporary
 * price. Whether a reason is blocked was found out before and arrives with the screen parameters.
 * Choosing an open reason leads to the creation screen, and choosing a blocked one tells why it is
 * refused.
 */
import { computed } from 'vue'
import { ItemLookupServicesPublic } from '@/back-end/operations/item-lookup'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text, textOrWords, type TextKey } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { readShownItem } from '../services/adapters/priced-item'
import {
  storeKinds,
  type StoreKind,
} from '../services/business-services/price-changes-store-initiated.business-service'

/**
 * One choice on the screen. The kind holds the parameters that the creation screen needs.
 */
interface Reason {
  description: TextKey
  kind: StoreKind
  /** Why the back end refuses this reason: the key of a text, or the text itself. */
  blockedReason?: string
}

/** Asks the associate why the store changes the price of an item. */
export function PriceChangesStoreInitiatedLandingController(
  screen: Screen<'price-changes-store-initiated-landing'>,
) {
  // A rejection reason that is missing or empty leaves its choice open.
  const { upc = '', storeClearanceRejectionReason, tpaRejectionReason } = screen.params
  const storeInitiatedCreationReasons: Reason[] = [
    {
      description: 'toPutOnClearance',
      kind: storeKinds.clearance,
      blockedReason: storeClearanceRejectionReason,
    },
    { description: 'toPutOnTempPriceAction', kind: storeKinds.temporary, blockedReason: tpaRejectionReason },
  ]

  // The offering supplies the item shown on the screen. The reasons do not depend on it.
  const offering = useAnswer(screen, {
    ask: () => ItemLookupServicesPublic.GetProductOffering({ user: user.getUser(), upc }),
    whyFailed: 'failedToLoadItemInfo',
    waitsFor: () => text('loadingItemInformation'),
  })

  screen.header(() => ({ title: text('createPriceChange') }))
  screen.onEntered(() => {
    // The answer is kept when the associate comes back from the creation screen. After a failed
    // load there is none, so entering again repeats the request.
    if (!offering.answer) void offering.ask()
  })

  return {
    offering,
    item: computed(() => offering.answer && readShownItem(offering.answer)),
    storeInitiatedCreationReasons,
    goToStoreInitiatedCreation({ kind, blockedReason }: Reason) {
      // A blocked reason can still be tapped, since that is how the associate learns why it is
      // refused. The text is looked up by key, or shown in its own words.
      if (blockedReason) $kvToastr.error(textOrWords(blockedReason), 4000)
      else void $stateLoader.go('price-changes-store-initiated-creation', { upc, ...kind })
    },
  }
}
