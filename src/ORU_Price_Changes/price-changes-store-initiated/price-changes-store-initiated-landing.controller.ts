/*
 * Lets the associate pick clearance or a temporary price as the reason for a change and leads on
 * to the creation screen. The two reasons are built once from the screen's parameters, including
 * any rejection that the caller passed along. Entering the screen requests the product offering,
 * from which the shown item is computed.
 */
import { computed } from 'vue'
import { useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { $stateLoader } from '@/ORU_Mobile/core/state-loader.service'
import { text, textOrWords, type TextKey } from '@/ORU_Mobile/core/text'
import { ItemLookupServicesPublic } from '@/ORU_SOAPClient/services/itemLookup.service.public'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { readShownItem } from '../services/adapters/priced-item'
import {
  storeKinds,
  type StoreKind,
} from '../services/business-services/price-changes-store-initiated.business-service'
import { tell } from '../services/telling'

interface Reason {
  description: TextKey
  kind: StoreKind
  /** Why the back end refuses it: a key, or its words. */
  blockedReason?: string
}

/** Asks why the store changes the price of an item. */
export function PriceChangesStoreInitiatedLandingController(
  screen: Screen<'price-changes-store-initiated-landing'>,
) {
  const { upc = '', storeClearanceRejectionReason, tpaRejectionReason } = screen.params
  const storeInitiatedCreationReasons: Reason[] = [
    {
      description: 'toPutOnClearance',
      kind: storeKinds.clearance,
      blockedReason: storeClearanceRejectionReason,
    },
    { description: 'toPutOnTempPriceAction', kind: storeKinds.temporary, blockedReason: tpaRejectionReason },
  ]

  // Only describes the request; nothing is sent until ask is called on entering.
  const offering = useAnswer(screen, {
    ask: () => ItemLookupServicesPublic.GetProductOffering({ user: user.getUser(), upc }),
    whenFailed: () => tell('failedToLoadItemInfo', 3000),
    waitsFor: () => text('loadingItemInformation'),
  })

  screen.header(() => ({ title: text('createPriceChange') }))
  // An answer already held is kept, so entering again with one sends no second request. After a
  // failure without an answer, entering again asks anew.
  screen.onEntered(() => {
    if (!offering.answer) void offering.ask()
  })

  return {
    offering,
    item: computed(() => offering.answer && readShownItem(offering.answer)),
    storeInitiatedCreationReasons,
    // A blocked reason stays tappable: the tap shows for four seconds why it is refused and does
    // not navigate. Otherwise the upc and both fields of the kind go to the creation screen.
    goToStoreInitiatedCreation({ kind, blockedReason }: Reason) {
      if (blockedReason) $kvToastr.success(textOrWords(blockedReason), 4000)
      else void $stateLoader.go('price-changes-store-initiated-creation', { upc, ...kind })
    },
  }
}
