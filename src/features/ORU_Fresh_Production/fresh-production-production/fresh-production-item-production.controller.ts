import dayjs from 'dayjs'
import { computed, reactive, ref } from 'vue'
import { broadcast } from '@/core/events'
import { quantityOf, sum, type ShownQuantity } from '@/core/formats/quantity'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { settings } from '@/core/settings'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo, useAnswer } from '@/kit/ask-back-end'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import { planning, production, type Flow } from '../planned/flows'
import { tell, tellFailure } from '../planned/telling'
import { takeCurrentShift } from '../services/current-shift'
import {
  itemsOf,
  type FreshSellItem,
  type FreshShift,
  type ProductionOrderResult,
} from '../services/freshProduction.records'
import { FreshProductionWebService } from '../services/freshProduction.service'

/** Orders what is made of one item in its current shift. */
export function FreshProductionItemProductionController(
  screen: Screen<Flow['item']>,
  flow: Flow = production,
) {
  const item: FreshSellItem = reactive(JSON.parse(screen.params.selectedItem ?? '{"shiftList":[]}'))
  const qty = ref<ShownQuantity>()
  /** An order that failed may have been recorded all the same: the associate must see that before the next one. */
  const isUnconfirmed = ref(false)
  const plan = useAnswer(screen, {
    ask: () =>
      FreshProductionWebService.getFreshProductionItems({
        user: user.getUser(),
        date: dayjs().format('MM-DD-YYYY'),
        reportType: String(screens.behind?.params.freshProductionCategoryId),
      }),
    whenAnswered: (areas) =>
      takeShifts(itemsOf(areas).find(({ upcNbr }) => upcNbr === item.upcNbr)?.shiftList),
    whenFailed: tellFailure('failedToLoadItems'),
  })
  takeShifts()

  screen.header(() => ({
    title: text(flow.title),
    actions:
      flow === planning ? [{ label: text('printerSetup'), icon: 'print', onTap: openPrinterSetup }] : [],
  }))

  function takeShifts(shifts = item.shiftList) {
    item.shiftList = shifts
    takeCurrentShift(item)
    for (const shift of shifts) shift.todayPlannedQty ??= '-'
  }

  async function produceOrder() {
    const quantity = quantityOf(qty.value) ?? 0
    if (quantity < 1) return tell('productionQuantityMustBeGreaterThanZero')
    const { currentShift, upcNbr } = item
    const tellItFailed = tellFailure('failedToProduceOrder')
    if (!currentShift) return tellItFailed()
    const order = FreshProductionWebService.finalizeProductionOrder({
      user: user.getUser(),
      date: dayjs().format('YYYY-MM-DD'),
      selectedItem: { ...item, currentShift, qty: quantity },
      selectedScalePrinter: settings.scalePrinters[0]!.macAddress,
    })
    const result = await answerTo(order, tellItFailed)
    isUnconfirmed.value = !result
    if (!result) {
      broadcast('freshItemProduced', upcNbr, currentShift.shiftId, 0)
      return void plan.ask()
    }
    qty.value = undefined
    broadcast('freshItemProduced', upcNbr, currentShift.shiftId, result.orderQty)
    tell('orderProduced')
    await askForLabels(result, flow)
    if (screen.inFront) void screens.back()
  }

  const isCurrent = ({ shiftId, shiftDesc }: FreshShift) =>
    flow === planning ? shiftId === item.currentShift?.shiftId : shiftDesc === item.currentShift?.shiftDesc

  const total = computed(() => totalOf(item))
  return { flow, isCurrent, isUnconfirmed, item, qty, total, produceOrder }
}

const openPrinterSetup = () => void $stateLoader.go('fresh-production-printer-setup')

async function askForLabels(
  { requestPluNbr, labelsPrintedFlg, orderQty }: ProductionOrderResult,
  flow: Flow,
) {
  if (requestPluNbr == null || labelsPrintedFlg !== 1) return
  const labels = `${orderQty} labels for PLU ${requestPluNbr}`
  if (flow === planning) {
    const msg = `please print ${orderQty} # of labels for plu: ${requestPluNbr}`
    return $kvBasicPopup.show({ title: 'printer popup', msg })
  }
  return $kvBasicPopup.show({ title: `Print ${labels}`, msg: `Please print ${labels}` })
}

const totalOf = ({ shiftList }: FreshSellItem) => ({
  planned: shiftList.reduce((total, { todayPlannedQty }) => sum(total, quantityOf(todayPlannedQty) ?? 0), 0),
  produced: shiftList.reduce((total, shift) => sum(total, shift.todayActualProductionQty), 0),
})
