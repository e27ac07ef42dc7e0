import dayjs from 'dayjs'
import { reactive, ref } from 'vue'
import { broadcast } from '@/core/events'
import { quantityOf, sum, type ShownQuantity } from '@/core/formats/quantity'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { succeeds, useAnswer } from '@/kit/ask-back-end'
import { production, type Flow } from '../planned/flows'
import { tell, tellFailure } from '../planned/telling'
import { remaining } from '../services/current-shift'
import type { BreakoutPlanItem } from '../services/freshProduction.records'
import { FreshProductionWebService } from '../services/freshProduction.service'

/** What the bakery takes out of its packs today. */
export function FreshProductionItemListProductionController(screen: Screen, flow: Flow = production) {
  /** By product. What was not recorded stands, whatever is loaded meanwhile. */
  const quantities = ref<Record<string, ShownQuantity | undefined>>({})
  /** The product whose update failed. It may have been recorded all the same. */
  const unconfirmed = ref<BreakoutPlanItem['breakoutProductId']>()
  const plan = useAnswer(screen, {
    async ask() {
      const call = FreshProductionWebService.getBakeryBreakoutPlanService({
        user: user.getUser(),
        date: dayjs().format('MM-DD-YYYY'),
      })
      const products = reactive(await call)
      products.forEach(takeRemaining)
      return products
    },
    whenFailed: tellFailure('failedToLoadItems'),
  })

  screen.header(() => ({ title: text(flow.title) }))
  screen.onEntered(() => void plan.ask())
  // Whoever left meanwhile may be back on a new screen, with the former plan.
  screen.on('breakoutProduced', () => void plan.ask())

  const entered = ({ breakoutProductId }: BreakoutPlanItem) =>
    quantityOf(quantities.value[breakoutProductId]) ?? 0

  async function produceOrders() {
    const products = plan.answer!.filter((product) => entered(product) > 0)
    if (!products.length) return tell('atLeastOneItemsQuantityMustBeGreaterThanZero')
    if (await areProduced(products)) {
      quantities.value = {}
      tell('ordersProduced')
    }
    broadcast('breakoutProduced')
  }

  /** One after the other, up to the first that fails. */
  async function areProduced(products: readonly BreakoutPlanItem[]) {
    unconfirmed.value = undefined
    // They belong to the store and the day in which they were entered, whoever signs in meanwhile.
    const asked = { user: user.getUser(), date: dayjs().format('YYYY-MM-DD') }
    for (const product of products) {
      const qty = entered(product)
      const update = FreshProductionWebService.updateBreakoutPlanService({
        ...asked,
        selectedItem: { ...product, qty },
      })
      const title = () => `${text('producing')} ${product.breakoutProductDesc}`
      if (!(await succeeds(update, tellFailure('failedToProduceOrder'), { title }))) {
        unconfirmed.value = product.breakoutProductId
        return false
      }
      delete quantities.value[product.breakoutProductId]
      // The plan may not load again, and what looks undone would be entered twice.
      product.todayBreakoutActualQty = sum(product.todayBreakoutActualQty, qty)
      takeRemaining(product)
    }
    return true
  }

  return { flow, plan, quantities, unconfirmed, produceOrders }
}

function takeRemaining(product: BreakoutPlanItem) {
  product.todayRemainingQty = remaining(product.todayBreakoutForecastedQty, product.todayBreakoutActualQty)
}
