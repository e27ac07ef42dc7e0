import dayjs from 'dayjs'
import { ref } from 'vue'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer, type Answer } from '@/kit/ask-back-end'
import { isWantedToo, seenAt, succeeds } from '@/kit/changes'
import { askYesOrNo } from '@/kit/dialogs/adv-popup'
import { refusedEntry, tellRefusedEntry } from '@/kit/quantity/refused-entry'
import { production, type Flow } from '../planned/flows'
import { breakouts, produce, recordedUnheard, today } from '../planned/in-doubt'
import { refuse, tell, tellFailure, tellNotLoaded, tellProduced } from '../planned/telling'
import type { BreakoutPlanItem } from '../services/freshProduction.records'
import { FreshProductionWebService } from '../services/freshProduction.service'

/** Records the products that the bakery takes out of their packs today. */
export function FreshProductionItemListProductionController(screen: Screen, flow: Flow = production) {
  /** The entered quantities, by product. They are kept until they are recorded, even if the plan is loaded again. */
  const quantities = ref<Record<string, ShownQuantity | undefined>>({})
  const plan: Answer<[], BreakoutPlanItem[]> = useAnswer(screen, {
    ask: () =>
      FreshProductionWebService.getBakeryBreakoutPlanService({
        user: user.getUser(),
        date: dayjs().format('MM-DD-YYYY'),
      }),
    whyFailed: 'failedToLoadItems',
    whenFailed: () => plan.answer && tellNotLoaded(),
  })

  screen.header(() => ({ title: text(flow.title) }))
  screen.onEntered(() => void plan.ask())
  const hasBegun = () =>
    Object.values(quantities.value).some((quantity) => quantityOf(quantity)) || !!refusedEntry(screen)
  screen.unfinished({
    isThere: hasBegun,
    async ask() {
      const question = breakouts.all().length ? 'updatesMaybeNotSavedText' : 'updatesNotSavedText'
      const isWanted = await askYesOrNo(text('updatesNotSavedTitle'), text(question))
      if (isWanted) await produceOrders()
      return isWanted === false || (!!isWanted && !hasBegun())
    },
  })

  const entered = ({ breakoutProductId }: BreakoutPlanItem) =>
    quantityOf(quantities.value[breakoutProductId]) ?? 0
  const isEntered = (product: BreakoutPlanItem) => entered(product) > 0

  async function produceOrders() {
    if (tellRefusedEntry(screen)) return
    const wanted = plan.answer!.filter(isEntered)
    if (!wanted.length) return refuse('atLeastOneItemsQuantityMustBeGreaterThanZero')
    const current = ref(wanted[0]!)
    const title = () => `${text('producing')} ${current.value.breakoutProductDesc}`
    await $oruLoading.during(record(), { isChange: true, title })

    /** Records the products one after another, and stops at the first failure. */
    async function record() {
      const products = await stillWanted(wanted)
      if (!products?.length) return
      // After midnight, the quantities still belong to the day of the plan.
      const date = today()
      for (const product of products) {
        current.value = product
        if (!(await isProduced(product, date))) return void plan.ask()
      }
      quantities.value = {}
      tell('ordersProduced')
      void plan.ask()
    }
  }

  /** Returns the products with a quantity to record, or undefined if the associate has to decide again. */
  async function stillWanted(wanted: readonly BreakoutPlanItem[]) {
    /** The recorded quantities that the associate has seen. Products they have just been asked about are left out. */
    const seen = new Map(wanted.map((product) => [product.breakoutProductId, product.todayBreakoutActualQty]))
    for (const product of wanted) {
      const { breakoutProductId: id, breakoutProductDesc: name } = product
      const unheard = await recordedUnheard(breakouts, id, today())
      if (unheard === undefined) return
      if (unheard) seen.delete(id)
      if (!(await isWantedToo(name, unheard, entered(product)))) delete quantities.value[id]
    }
    // The plan may contain colleagues' new entries, which must not be mistaken for these quantities.
    const products = (await plan.ask())?.filter(isEntered) ?? []
    const news = products.filter(
      ({ breakoutProductId: id, todayBreakoutActualQty: qty }) => seen.has(id) && seen.get(id) !== qty,
    )
    if (!news.length) return products
    tellProduced(news.map(({ breakoutProductDesc: name, todayBreakoutActualQty: qty }) => ({ name, qty })))
  }

  async function isProduced(product: BreakoutPlanItem, date: string) {
    const { breakoutProductId, breakoutProductDesc: name, todayBreakoutActualQty: before } = product
    const qty = entered(product)
    const sent = { ...produce(breakoutProductId, name, date, before, qty), breakoutProductId }
    const update = () =>
      breakouts.make(sent, () =>
        FreshProductionWebService.updateBreakoutPlanService({
          user: user.getUser(),
          date,
          selectedItem: { ...product, qty },
        }),
      )
    const words = seenAt(sent.name, text(flow.title))
    if (!(await succeeds(words, update, tellFailure('failedToProduceOrder'), { isQuiet: true }))) return false
    delete quantities.value[breakoutProductId]
    // The plan may fail to load again, and an old figure would make the associate enter the quantity twice.
    product.todayBreakoutActualQty = sent.after
    return true
  }

  return { flow, plan, quantities, produceOrders }
}
