/*
 * Sends one order for the item's current shift and then asks the associate to print its labels.
 * Before the order goes out, the plan is loaded again, so that an earlier order in doubt or a
 * colleague's new entry comes to light first. The figure from that plan goes along with the order
 * as its quantity before. Once the order counts as recorded, the list hears of it by
 * `freshItemProduced`, and the screen goes back.
 */
import { computed, reactive, ref } from 'vue'
import { broadcast } from '@/core/events'
import { quantityOf, sum, type ShownQuantity } from '@/core/formats/quantity'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { settings } from '@/core/settings'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { answerToChange, giveUp, isWantedToo, seenAt } from '@/kit/changes'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'
import { planning, production, type Flow } from '../planned/flows'
import { orders, planDate, produce, producedIn, recordedUnheard, today } from '../planned/in-doubt'
import { refuse, tell, tellFailure, tellNotLoaded, tellProduced } from '../planned/telling'
import { plannedIn, takeCurrentShift } from '../services/current-shift'
import {
  itemsOf,
  type ChosenItem,
  type FreshShift,
  type ProductionOrderResult,
} from '../services/freshProduction.records'
import { FreshProductionWebService } from '../services/freshProduction.service'

/** Records how much of an item was produced in its current shift. */
export function FreshProductionItemProductionController(
  screen: Screen<Flow['item']>,
  flow: Flow = production,
) {
  // Without a parameter, the empty shift list keeps the totals at zero instead of failing.
  const item: ChosenItem = reactive(JSON.parse(screen.params.selectedItem ?? '{"shiftList":[]}'))
  takeCurrentShift(item)
  /** The day of that shift. After midnight, the associate still records what was produced in it. */
  const day = today()
  const qty = ref<ShownQuantity>()
  const plan = useAnswer(screen, {
    ask: () =>
      FreshProductionWebService.getFreshProductionItems({
        user: user.getUser(),
        date: planDate(day),
        reportType: item.category,
      }),
    // An item that is missing from the new plan keeps its former shifts.
    whenAnswered(areas) {
      item.shiftList =
        itemsOf(areas).find(({ upcNbr }) => upcNbr === item.upcNbr)?.shiftList ?? item.shiftList
      // The shift is found again by its number, not by the clock, so a reload doesn't move the
      // order to the next shift.
      item.currentShift =
        item.shiftList.find(({ shiftId }) => shiftId === item.currentShift?.shiftId) ?? item.currentShift
    },
    whenFailed: tellNotLoaded,
  })

  screen.header(() => ({
    title: text(flow.title),
    actions:
      flow === planning ? [{ label: text('printerSetup'), icon: 'print', onTap: openPrinterSetup }] : [],
  }))

  async function produceOrder() {
    if (tellRefusedEntry(screen)) return
    const quantity = quantityOf(qty.value) ?? 0
    if (quantity < 1) return refuse('productionQuantityMustBeGreaterThanZero')
    const { currentShift, upcNbr, fpsSellProductDesc: name, category } = item
    if (!currentShift) return tellFailure('failedToProduceOrder')()
    const { shiftId } = currentShift

    // The reading before the order belongs to the change as well, so `answerToChange` covers both.
    const order = async () => {
      const before = await producedBefore(currentShift, quantity)
      const sent = { ...produce(upcNbr, name, day, before, quantity), upcNbr, category, shiftId }
      return orders.make(sent, () =>
        FreshProductionWebService.finalizeProductionOrder({
          user: user.getUser(),
          date: day,
          selectedItem: { ...item, currentShift, qty: quantity },
          selectedScalePrinter: settings.scalePrinters[0]!.macAddress,
        }),
      )
    }

    const whenRefused = tellFailure('failedToProduceOrder')
    const words = seenAt(`${quantity} ${name}`, text(flow.title))
    const ordered = await answerToChange(words, order, whenRefused, { lookAgain: plan.ask })
    // The entered quantity stays after a failure, so the associate can try again.
    if (!ordered) return
    const result = ordered.answer
    qty.value = undefined
    // If the reply names no quantity, the whole order counts as recorded.
    broadcast('freshItemProduced', upcNbr, shiftId, result?.orderQty ?? quantity)
    tell('orderProduced')
    await (result ? askForLabelsOf(result, flow) : askForLabels(quantity))
    // The associate may have moved on while the label popup was open, and going back would then
    // close another screen.
    if (screen.inFront) void screens.back()
  }

  /** Reads how much the shift has produced so far. Gives up if the order must not be sent now. */
  async function producedBefore(shift: FreshShift, quantity: number): Promise<number> {
    const { upcNbr, fpsSellProductDesc: name } = item
    const unheard = await recordedUnheard(orders, upcNbr, day)
    // `giveUp` doesn't return, so nothing below runs and no order is sent.
    if (unheard === undefined) giveUp()
    // The earlier order was recorded without its reply being seen, so its labels still have to be
    // asked for.
    if (unheard) await askForLabels(unheard)
    const isWanted = await isWantedToo(name, unheard, quantity)
    if (!isWanted) qty.value = undefined
    // The plan may contain colleagues' new entries, which must not be mistaken for this order.
    const areas = await plan.ask()
    // The plan is loaded even if the order isn't wanted any more, so that the screen shows the
    // earlier one.
    if (!areas || !isWanted) giveUp()

    // This shift is still the object from before the reload, because `whenAnswered` puts new ones
    // into the item. It holds the figure that the associate saw, such as 4, while the new plan may
    // say 9.
    const shown = shift.todayActualProductionQty
    const now = producedIn(areas, { upcNbr, shiftId: shift.shiftId }) ?? shown
    // If an earlier order turned out to be recorded, the associate has just decided about it and isn't asked again.
    if (unheard || now === shown) return now
    // The entry is kept. The next tap compares with the new figure and goes through unless that
    // has changed again.
    tellProduced([{ name, qty: now }])
    giveUp()
  }

  /** Used if the order's reply was lost or says too little. The scales know the labels by a number in that reply. */
  async function askForLabels(quantity: number) {
    const { requireLabelPrintFlg, fpsSellProductDesc } = item
    if (requireLabelPrintFlg === 1) await askToPrint(`${quantity} labels for ${fpsSellProductDesc}`)
  }

  // Planning marks the shift by its number, production by its description.
  const isCurrent = ({ shiftId, shiftDesc }: FreshShift) =>
    flow === planning ? shiftId === item.currentShift?.shiftId : shiftDesc === item.currentShift?.shiftDesc

  // Shifts without a planned quantity count as zero. Two shifts with 10 planned and 4 produced
  // each give 20 and 8.
  const total = computed(() => ({
    planned: item.shiftList.map((shift) => plannedIn(shift, item) ?? 0).reduce(sum, 0),
    produced: item.shiftList.map((shift) => shift.todayActualProductionQty).reduce(sum, 0),
  }))
  return { flow, isCurrent, item, qty, total, produceOrder }
}

const openPrinterSetup = () => void $stateLoader.go('fresh-production-printer-setup')

async function askForLabelsOf(
  { requestPluNbr, labelsPrintedFlg, orderQty }: ProductionOrderResult,
  flow: Flow,
) {
  // Labels are asked for only if the reply has a number for the scale and its flag is 1.
  if (requestPluNbr == null || labelsPrintedFlg !== 1) return
  if (flow === production) return askToPrint(`${orderQty} labels for PLU ${requestPluNbr}`)
  const msg = `please print ${orderQty} # of labels for plu: ${requestPluNbr}`
  return $kvBasicPopup.show({ title: 'printer popup', msg })
}

const askToPrint = (labels: string) =>
  $kvBasicPopup.show({ title: `Print ${labels}`, msg: `Please print ${labels}` })

/**
 * The item list compares both identifiers with `===`, so they must be sent with the type they have
 * in the plan.
 */
declare module '@/core/events' {
  interface NewsEvents {
    /** A quantity of a fresh item was produced for one of its shifts. */
    freshItemProduced: [upc: number | string, shiftId: number | string, quantity: number | string]
  }
}
