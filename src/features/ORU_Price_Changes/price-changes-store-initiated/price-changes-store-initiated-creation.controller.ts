/*
 * Lets the associate enter a new price, and for a temporary price also an end date, then sends the
 * change and follows it until it is active. The kind of change comes from the screen parameters
 * and decides the checks, the work type and the headings. Loading the item, its limits and the
 * sending itself are left to the shared store price logic.
 */
import dayjs from 'dayjs'
import { reactive, ref } from 'vue'
import { quantityOf, type ShownQuantity } from '@/core/formats/quantity'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, textOrWords } from '@/core/text'
import { tellRefusedEntry } from '@/kit/quantity/refused-entry'
import { storeKinds } from '../services/business-services/price-changes-store-initiated.business-service'
import { dayOf, isPeriodAllowed, isPriceAllowed, sentDay } from './working/price-rules'
import { useStorePrice } from './working/use-store-price'

/**
 * The period first offered ends this many days after its start: from 2 January it runs to 9
 * January.
 */
const USUAL_DAYS = 7

/** Puts an item on clearance, or gives it a temporary price. */
export function PriceChangesStoreInitiatedCreationController(
  screen: Screen<'price-changes-store-initiated-creation'>,
) {
  const { upc = '', priceChangeType = '', pricingEventNumber } = screen.params
  const isTemporary = priceChangeType === storeKinds.temporary.priceChangeType
  const newPrice = ref<ShownQuantity>()
  const today = dayjs()
  const period = reactive({ start: dayOf(today), end: dayOf(today.add(USUAL_DAYS, 'day')) })

  const { subject, flow, known, isStillPaid, followed, printerAction } = useStorePrice(screen, {
    upc,
    kind: { priceChangeType, pricingEventNumber: Number(pricingEventNumber) },
    // Goes back past the landing screen too, so that the associate does not end up at the question
    // of reasons again.
    leave: () =>
      void screens.backPast([
        'price-changes-store-initiated-creation',
        'price-changes-store-initiated-landing',
      ]),
    whenNotCreated: 'failedToCreatePriceChange',
  })

  screen.header(() => ({ title: text('createPriceChange'), actions: [printerAction] }))

  return {
    upc,
    isTemporary,
    heading: [textOrWords(priceChangeType), textOrWords(`${priceChangeType}Detailed`)],
    subject,
    newPrice,
    period,
    async requestCreatePriceChange() {
      // An entry that was refused has been told to the associate by this call, so nothing may be
      // sent for it.
      if (tellRefusedEntry(screen, 'pleaseEnterValidPrice')) return
      // Read at the moment of the request, as the limits are missing until the item is known.
      // Without them no price can be checked, and nothing is sent.
      const limits = known()?.limits
      const price = quantityOf(newPrice.value)
      // The screen may have been open since yesterday.
      period.start = dayOf(dayjs())
      // Runs after the start has been moved to today, so an end date that was fine yesterday is
      // judged anew. Clearances skip the check of the period.
      if (!limits || !isPriceAllowed(price, limits) || (isTemporary && !isPeriodAllowed(period))) return
      await followed(
        flow.change(
          { newPrice: price, endDate: sentDay(period.end) },
          {
            workType: isTemporary ? 'AE' : 'SC',
            waitsFor: 'activatingPriceChange',
            done: 'priceChangeActivated',
          },
          isStillPaid,
        ),
      )
    },
  }
}
