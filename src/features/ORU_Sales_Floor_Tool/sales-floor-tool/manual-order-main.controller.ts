/*
 * Lets an associate order cases of an item or cancel the pending order. placeOrder refuses the
 * entry, asks for confirmation or goes straight to send; deleting takes the same path with a
 * quantity of zero. Before it orders, send compares the pending order on screen with the one in
 * the back end, and it ends by broadcasting manualOrderPlaced. Cases exist only in the entry
 * field: limits, questions and requests count in eaches.
 */
import dayjs from 'dayjs'
import { computed, ref } from 'vue'
import type { PendingOrder } from '@/back-end/adapters/item-details'
import { ItemLookupServices } from '@/back-end/operations/item-details'
import { broadcast } from '@/core/events'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { loggedTogether, unlogged } from '@/kit/ask-back-end'
import { repeatable, succeeds } from '@/kit/changes'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { refusedEntry, tellRefusedEntry } from '@/kit/quantity/refused-entry'
import { isStillTrue } from '@/kit/still-true'
import { newItem } from './item-on-screen/item-on-screen'
import { manualOrders } from './ordering/manual-orders'
import { questionAbout } from './ordering/order-question'
import { firstUnderWay, isPending, orderRows } from './ordering/order-rows'
import { reasonAgainst } from './ordering/orderable'
import { ordersOf, outDetailsOf } from './ordering/supply'
import { useSupply } from './ordering/use-replenishment'

const TOAST_MS = 3000

const quantityOfOrder = (order?: PendingOrder) => Number(order?.requestedOrderQty ?? 0)

/** Orders whole cases of an item, or cancels the pending order. */
export function ManualOrderMainController(screen: Screen<'manual-order-main'>) {
  const { itemNbr = '', desc, casePackQty, maxOrderableQty, isOrderable, outType, isOut } = screen.params
  const item = ref(screen.params.item ?? newItem())
  // These values are taken once, when the screen opens. They stay usable after send has cleared
  // the status of the item.
  const { pendingOrderDetails, authorityDetails, allowOverride } = item.value.orderable ?? {}
  const pending = ref(pendingOrderDetails)
  const isAuthorized = authorityDetails?.isUserAuthorizedToOrder === 'true'
  // An unreadable pack size becomes 0. Each quantity is then 0 eaches, which keeps an order from
  // being placed.
  const casePack = quantityOf(casePackQty) ?? 0
  // Stays undefined if no limit can be read, and then no limit applies.
  const most = quantityOf(maxOrderableQty)

  screen.header(() => ({ title: text('orderItem'), menu: false }))

  // The associate may have come here before the order plan was loaded. It also tells whether the supply is out.
  const supply = useSupply(screen, item)
  if (item.value.oruItemInfo && !item.value.supply) void supply.ask(item.value.oruItemInfo.primeItemNbr)

  const isFoundOut = computed(() => outDetailsOf(item.value).isOut)

  const orders = computed(() => ordersOf(item.value))
  // The outage may be known from the screen that led here or only once the supply has loaded, so
  // either source is enough.
  const rows = computed(() =>
    orderRows(orders.value?.finalList ?? [], pending.value, isOut === 'true' || isFoundOut.value),
  )

  // Starts from the pending order, rounded down to whole cases: 24 eaches at 12 to a case give 2,
  // and 30 would also give 2. Without a pending order, authorization or a pack size it starts at
  // 1.
  const cases = ref<ShownQuantity | undefined>(
    isPending(pendingOrderDetails) && isAuthorized && casePack
      ? Math.floor(Number(pendingOrderDetails.requestedOrderQty) / casePack)
      : 1,
  )
  const eaches = computed(() => (quantityOf(cases.value) ?? 0) * casePack)
  /** Shown beside the quantity. */
  const problem = computed(() => {
    if (quantityOf(cases.value) === undefined) return text('invalidCaseQty')
    // Going over the limit only shows this text and doesn't disable the button, because the
    // question in placeOrder may offer the limit instead or allow the excess.
    return most !== undefined && eaches.value > most ? text('errMaxQty', { '^^^': most }) : ''
  })
  // With a refused entry, the tap says why it is refused.
  const canOrder = computed(
    () => isOrderable === 'true' && (eaches.value > 0 || !!refusedEntry(screen)) && !supply.isAsking,
  )

  function placeOrder() {
    if (tellRefusedEntry(screen)) return
    // The question may change the quantity. With 24 entered, a limit of 20 and no right to exceed
    // it, 20 is what gets ordered after confirmation. Only the text 'false' takes that right away;
    // a missing value leaves it.
    const question = questionAbout({
      quantity: eaches.value,
      most,
      canExceed: allowOverride !== 'false',
      underWay: firstUnderWay(rows.value),
    })
    if (!question) return void send(eaches.value, 'orderPlacedSuccess')
    const { title, msg, quantity } = question
    // An order of zero would cancel the pending one.
    if (quantity <= 0) return void $kvBasicPopup.show({ title })
    $kvAdvPopup.show({
      title,
      msg,
      leftText: text('cancel').toUpperCase(),
      rightText: text('confirmText').toUpperCase(),
      rightTap: () => void send(quantity, 'orderPlacedSuccess'),
    })
  }

  const deleteManualOrder = () =>
    $kvAdvPopup.show({
      title: text('deleteManualOrderText'),
      msg: text('deleteManualOrderWarning', { '^^^': pending.value!.requestedOrderQty }),
      rightText: text('deleteText'),
      rightType: 'bad',
      rightTap: () => void send(0, 'deletedOrderSuccess'),
    })

  /** A new order replaces the pending one, which a colleague may have changed in the meantime. */
  function isPendingTrue(orderQty: number) {
    let found: typeof pendingOrderDetails
    const shown = quantityOfOrder(pending.value)
    return isStillTrue({
      shown,
      async read() {
        const status = await unlogged(ItemLookupServices.CheckManualOrderableStatus, { itemNbr })
        found = status.pendingOrderDetails
        // If the back end already holds the quantity to be ordered, the quantity on screen is
        // returned, so that the check finds no change. This lets a repeated order through: with 0
        // shown and 24 to order, finding 24 passes as 0, while finding 36 counts as new.
        return quantityOfOrder(found) === orderQty ? shown : quantityOfOrder(found)
      },
      whenNew(now) {
        // The rows are computed from this value, so the list shows the order that was found.
        pending.value = found
        return `${text('manualText')}: ${now} ${desc ?? itemNbr}`
      },
      whenFailed: 'orderPlacedError',
    })
  }

  async function send(orderQty: number, done: TextKey) {
    // If the associate leaves before the reply, the item screen must not offer an order based on the old status.
    item.value.orderable = undefined
    // The order isn't sent and the screen stays open, but the broadcast is still due because the
    // status was cleared above.
    if (!(await isPendingTrue(orderQty))) return broadcast('manualOrderPlaced', itemNbr)
    const order = { itemNbr, orderQty }
    const ask = loggedTogether('Item Information', { ...order, date: dayjs().format('MM/DD/YYYY') })
    const sent = {
      about: item.value.oruItemInfo?.primeItemNbr ?? itemNbr,
      name: `${orderQty} ${desc ?? itemNbr}`,
      before: quantityOfOrder(pending.value),
      after: orderQty,
    }
    const change = () => manualOrders.make(sent, () => ask(ItemLookupServices.PlaceManualOrder, order))
    // Trying again runs all of send, including the comparison with the back end, with the same
    // quantity.
    const words = repeatable(sent.name, () => void send(orderQty, done))
    const tellFailure = () => $kvToastr.error(text('orderPlacedError'), TOAST_MS)
    if (await succeeds(words, change, tellFailure)) $kvToastr.success(text(done), TOAST_MS)
    broadcast('manualOrderPlaced', itemNbr)
    // The screen closes after a failure too. If the associate has already left, going back would
    // close a different screen.
    if (screen.inFront) void screens.back()
  }

  return {
    itemNbr,
    desc,
    casePack,
    isOrderable: isOrderable === 'true',
    isAuthorized,
    isWaiting: computed(() => supply.isAsking),
    newOrder: computed(() => orders.value?.newOrder),
    isOut: computed(() => !!outType || isFoundOut.value),
    reason: item.value.orderable && reasonAgainst(item.value.orderable),
    rows,
    cases,
    eaches,
    problem,
    canOrder,
    placeOrder,
    deleteManualOrder,
  }
}
