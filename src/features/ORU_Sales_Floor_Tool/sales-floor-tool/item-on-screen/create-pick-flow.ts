import { reactive } from 'vue'
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { wasRefused } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import { broadcast } from '@/core/events'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { succeeds } from '@/kit/ask-back-end'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { quantityToPick } from '@/shared/picks/pickable-item'
import CreatePick from './create-pick.vue'
import { assortmentOf, type ItemOnScreen } from './item-on-screen'

const TOAST_MS = 5000

/** Asks the backroom for some of an item: a quantity in a store, a single one in a club. */
export const $createPickFlow = {
  start(item: ItemOnScreen) {
    const isClub = appScope.isKorvoOrTallis === 'Tallis'
    const { itemNbr, casePackQty } = item.oruItemInfo!
    const entered = reactive({ quantity: isClub ? 1 : casePackQty })

    return $kvTemplatePopup.show({
      title: text('createPick'),
      content: { component: CreatePick, props: { item, entered } },
      holdsScans: true,
      leftText: text(isClub ? 'noText' : 'cancel'),
      rightText: text(isClub ? 'yesText' : 'okText'),
      rightTap(event) {
        const assortment = assortmentOf(item)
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
  broadcast('refreshPickData', qty, shownItemNbr)
  $kvToastr.success(text('pickCreated'), TOAST_MS)
}
