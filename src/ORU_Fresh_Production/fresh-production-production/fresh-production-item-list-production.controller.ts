/*
 * Shows today's breakout plan, takes a quantity for each product and records the quantities as
 * orders. The plan is loaded whenever the screen is entered and again after each attempt to
 * record. The entered quantities live apart from it, keyed by product, so a reload does not wipe
 * them.
 */
import dayjs from 'dayjs'
import { reactive } from 'vue'
import { succeeds, useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import { quantityOf, type ShownQuantity } from '@/ORU_Mobile/core/quantity'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { text } from '@/ORU_Mobile/core/text'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { production, type Flow } from '../planned/flows'
import { tell, tellFailure } from '../planned/telling'
import { remaining } from '../services/current-shift'
import { FreshProductionWebService } from '../services/freshProduction.service'

/** What the bakery takes out of its packs today. */
export function FreshProductionItemListProductionController(screen: Screen, flow: Flow = production) {
  /** By product. What was not recorded stands, whatever is loaded meanwhile. */
  const quantities = reactive<Record<string, ShownQuantity | undefined>>({})
  const plan = useAnswer(screen, {
    async ask() {
      // The plan is asked for with the month first, while the update below sends the year first;
      // the two formats are not interchangeable.
      const products = await FreshProductionWebService.getBakeryBreakoutPlanService({
        user: user.getUser(),
        date: dayjs().format('MM-DD-YYYY'),
      })
      return products.map((product) => ({
        ...product,
        todayRemainingQty: remaining(product.todayBreakoutForecastedQty, product.todayBreakoutActualQty),
      }))
    },
    whenFailed: tellFailure('failedToLoadItems'),
  })

  screen.header(() => ({ title: text(flow.title) }))
  screen.onEntered(() => void plan.ask())

  async function produceOrders() {
    // Needs a loaded plan. A product without a usable quantity counts as 0 and is dropped by the
    // filter: entries of 3, blank and 0 leave one order.
    const entered = plan.answer!.map((product) => ({
      ...product,
      qty: quantityOf(quantities[product.breakoutProductId]) ?? 0,
    }))
    const orders = entered.filter(({ qty }) => qty > 0)
    if (!orders.length) return tell('atLeastOneItemsQuantityMustBeGreaterThanZero')
    if (await areProduced(orders)) tell('ordersProduced')
    // Runs after a failure too, because orders before the failed one were already recorded and
    // have changed what remains.
    void plan.ask()
  }

  /** One after the other, up to the first that fails. */
  async function areProduced(orders: readonly Order[]) {
    for (const selectedItem of orders) {
      const update = FreshProductionWebService.updateBreakoutPlanService({
        user: user.getUser(),
        date: dayjs().format('YYYY-MM-DD'),
        selectedItem,
      })
      const title = () => `${text('producing')} ${selectedItem.breakoutProductDesc}`
      // Stopping here leaves the failed order and those after it with their quantities, ready for
      // another attempt.
      if (!(await succeeds(update, tellFailure('failedToProduceOrder'), { title }))) return false
      // Cleared only once recorded. If the second of three orders fails, the first is gone from
      // the entries and the next attempt sends just the other two, so nothing is recorded twice.
      delete quantities[selectedItem.breakoutProductId]
    }
    return true
  }

  return { flow, plan, quantities, produceOrders }
}

interface Order {
  breakoutProductId: number | string
  breakoutProductDesc: string
  qty: number
}
