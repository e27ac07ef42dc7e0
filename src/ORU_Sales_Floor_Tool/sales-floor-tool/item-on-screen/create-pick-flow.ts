/*
 * Opens a popup for a pick and, once it is confirmed, creates the pick at the back end. The
 * popup's component and the confirm handler share one reactive object, so the handler reads what
 * was entered last. The popup does not wait for the call; its outcome is told by a toast and, on
 * success, a broadcast.
 */
import { reactive } from 'vue'
import { appScope } from '@/ORU_Mobile/core/app-scope'
import { succeeds } from '@/ORU_Mobile/core/ask-back-end'
import { broadcast } from '@/ORU_Mobile/core/events'
import { text } from '@/ORU_Mobile/core/text'
import { wasRefused } from '@/ORU_SOAPClient/service-error'
import { PickingServicesPublic } from '@/ORU_SOAPClient/services/picking.service.public'
import { $kvTemplatePopup } from '@/ORU_Widgets_Components/components/template-popup/kv-template-popup'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { quantityToPick } from '@/ORU_Widgets_Components/widgets/work-pick/pickable-item'
import CreatePick from './create-pick.vue'
import { assortmentOf, type ItemOnScreen } from './item-on-screen'

const TOAST_MS = 5000

/** Asks the backroom for some of an item: a quantity in a store, a single one in a club. */
export const $createPickFlow = {
  start(item: ItemOnScreen) {
    const isClub = appScope.isKorvoOrTallis === 'Tallis'
    // The item's information must have loaded before the flow is started.
    const { itemNbr, casePackQty } = item.oruItemInfo!
    const entered = reactive({ quantity: isClub ? 1 : casePackQty })

    return $kvTemplatePopup.show({
      title: text('createPick'),
      content: { component: CreatePick, props: { item, entered } },
      holdsScans: true,
      takesKeys: true,
      leftText: text(isClub ? 'noText' : 'cancel'),
      rightText: text(isClub ? 'yesText' : 'okText'),
      rightTap(event) {
        const assortment = assortmentOf(item)
        // An item of an assortment is picked as one unit under the assortment's prime number.
        // Otherwise the entered quantity counts, and one that yields nothing sends no request.
        const qty = assortment ? 1 : quantityToPick(entered, TOAST_MS)
        if (qty) void createPick(assortment?.assortPrime ?? itemNbr, qty, itemNbr)
        else event.preventDefault()
      },
    })
  },
}

async function createPick(itemNbr: string, qty: number, shownItemNbr: string) {
  const change = PickingServicesPublic.CreatePick({ user: user.getUser(), itemNbr, qty })
  // One that was created all the same would be picked twice.
  const whenFailed = (failure: unknown) => (wasRefused(failure) ? 'errCreatePick' : 'pickNotConfirmed')
  if (!(await succeeds(change, whenFailed))) return
  // Sends the number of the item on screen, which differs from the picked one for an assortment.
  broadcast('refreshPickData', qty, shownItemNbr)
  $kvToastr.success(text('pickCreated'), TOAST_MS)
}
