import { reactive } from 'vue'
import { PickingServicesPublic } from '@/back-end/operations/picking'
import { appScope } from '@/core/app-scope'
import { broadcast } from '@/core/events'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { asked, seenAt, settled, succeeds } from '@/kit/changes'
import { $kvTemplatePopup } from '@/kit/dialogs/template-popup'
import { isStillTrue } from '@/kit/still-true'
import { quantityToPick } from '@/shared/picks/pickable-item'
import CreatePick from './create-pick.vue'
import { createdPicks, pendingPicks } from './created-picks'
import { assortmentOf, type ItemOnScreen } from './item-on-screen'

const TOAST_MS = 5000

/** Asks the backroom for some units of an item. A club asks for a single one. */
export const $createPickFlow = {
  async start(item: ItemOnScreen) {
    const isClub = appScope.isKorvoOrTallis === 'Tallis'
    const { itemNbr, casePackQty } = item.oruItemInfo!
    const made = await settled(createdPicks, itemNbr)
    if (!made) return
    // The reply to an earlier request was lost, but the pick was created. The associate needs no second one.
    if (made.length) {
      broadcast('itemChanged', itemNbr)
      return $kvToastr.success(`${made.map(({ name }) => name).join(', ')}: ${text('pickCreated')}`, TOAST_MS)
    }

    const entered = reactive({ quantity: isClub ? 1 : casePackQty })
    await $kvTemplatePopup.show({
      title: text('createPick'),
      content: { component: CreatePick, props: { item, entered } },
      holdsScans: true,
      leftText: text(isClub ? 'noText' : 'cancel'),
      rightText: text(isClub ? 'yesText' : 'okText'),
      rightTap(event) {
        const quantity = assortmentOf(item) ? 1 : quantityToPick(entered, TOAST_MS)
        if (quantity) void createPick(item, quantity)
        else event.preventDefault()
      },
    })
  },
}

async function createPick(item: ItemOnScreen, quantity: number) {
  const { itemNbr, upc, description } = item.oruItemInfo!
  const assortment = assortmentOf(item)
  const pick = { user: user.getUser(), itemNbr: assortment?.assortPrime ?? itemNbr, qty: quantity }
  const name = `${quantity} ${description}`
  let figures: { before?: number; after?: number } = {}
  // The pending picks of an assortment are unknown.
  if (!assortment) {
    const before = await picksAsSeen(item)
    if (before === undefined) return
    figures = { before, after: before + quantity }
  }
  const sent = { about: itemNbr, name, upc, ...figures }
  const change = () => createdPicks.make(sent, () => PickingServicesPublic.CreatePick(pick))
  const words = assortment ? asked(name) : seenAt(name, text('salesFlrToolAlerts'))
  const lookAgain = () => broadcast('itemChanged', itemNbr)
  if (!(await succeeds(words, change, 'errCreatePick', { lookAgain }))) return
  broadcast('refreshPickData', figures.after ?? quantity, itemNbr)
  $kvToastr.success(text('pickCreated'), TOAST_MS)
}

/**
 * Returns how many units are to be picked already. Resolves to undefined if these are more than when the item was looked
 * up, because a colleague or the store's computer has asked for them: the backroom would bring the same units twice.
 */
async function picksAsSeen({ oruItemInfo, indicators }: ItemOnScreen): Promise<number | undefined> {
  const { itemNbr, upc, description } = oruItemInfo!
  let pending = 0
  const isSeen = await isStillTrue({
    shown: true,
    async read() {
      pending = await pendingPicks(upc)
      return pending <= (indicators?.pendingPickQty ?? pending)
    },
    whenNew() {
      broadcast('itemChanged', itemNbr)
      return `${description}: ${text('salesFlrToolPendingPick')} (${pending})`
    },
    title: 'changedMeanwhile',
    whenFailed: 'errCreatePick',
  })
  return isSeen ? pending : undefined
}
