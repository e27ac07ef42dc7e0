/*
 * Builds a price request from a planned markdown, sends it and judges the answer. The result is
 * either the plan completed with its new price or a word that says why there is none. Request and
 * judgement use the same original price, so the comparison is with exactly the amount that was
 * sent.
 */
import dayjs from 'dayjs'
import { round10 } from '@/core/formats/helpers'
import { user } from '@/core/user'
import type { SuggestedPrice, SuggestPriceRequest } from '../../services/vesk.records'
import { VeskServices } from '../../services/vesk.services'
import { amountFor } from '../services/item-entry'
import { toldCalls } from '../services/told-calls'
import { LOOSE_ITEMS } from '../services/vesk-data.service'
import { VeskMarkDownItem, type Markdown, type PlannedMarkdown } from '../services/vesk-markdown-item.service'

/**
 * The caller tells the cases apart by type: an object can be printed, and a string selects a
 * message.
 */
type Outcome = Markdown | 'notEligible' | 'noFurtherMarkdown' | 'failed'

/** Asks the back end for the new price of an item. */
export async function getNewMarkdownPrice(planned: PlannedMarkdown): Promise<Outcome> {
  const data = suggestPriceRequest(planned)
  const outcomeOf = (answer: SuggestedPrice) => judge(answer, planned, data.originalPrice)
  const { itemNumber, deptNumber, originalPrice, quantity, iteration, timestamp } = data
  const answer = await toldCalls()(
    VeskServices.GetCalculationItemMarkdownPrice,
    { data },
    {
      appPortion: 'VeskCalculationPrice',
      itemNumber,
      deptNumber,
      originalPrice,
      quantity,
      iteration,
      timestamp,
      requestURL: '/calculationservicewrapper/services/suggestPrice',
      requestData: data,
    },
    (answer) => {
      // A refused answer yields an empty object here, so no price is reported for it.
      const outcome = outcomeOf(answer)
      return typeof outcome === 'object' ? { newMarkdownPrice: outcome.newMarkdownPrice } : {}
    },
  )
  return outcomeOf(answer)
}

function judge(answer: SuggestedPrice, planned: PlannedMarkdown, originalPrice: number): Outcome {
  const { statusCode, percentage, reduction } = answer
  // The answer may be a calculated number such as 2.0999999999999996, which is no price to show or to print.
  const price = round10(parseFloat(String(answer.price)), -2)
  // The difference is NaN if either price is, so one test covers both.
  if (Number(statusCode) !== 200 || Number.isNaN(price - originalPrice)) return 'failed'
  // Must come before the minimum is applied, which would otherwise turn a price of 0 into a valid
  // one.
  if (price <= 0) return 'notEligible'
  // A suggested 1.50 with a minimum of 2.00 becomes 2.00. If the original price is 1.80, that
  // result is then refused as 'noFurtherMarkdown'.
  const newMarkdownPrice = Math.max(price, planned.item.configDetails.minimumSellPrice ?? 0)
  // A markdown never raises the price, even if the minimum price is higher.
  if (newMarkdownPrice >= originalPrice) return 'noFurtherMarkdown'
  return {
    ...planned,
    newMarkdownPrice,
    markdownPercentage: percentage,
    pricingModel: reduction,
  }
}

/**
 * Three units marked down one by one come in as quantity 1 and units 3: the original price is then
 * for one unit, while 3 is sent as the quantity. Items of variable weight send 1.
 */
function suggestPriceRequest({
  item,
  quantity,
  units = quantity,
  expiryDays,
  damageEntry,
}: PlannedMarkdown): SuggestPriceRequest {
  const { site, country } = user.getUser()
  const { veskBarcodeData: label, configDetails } = item
  // Without a label this is 0, so the request carries iteration 1 and no previous markdown. For a
  // label with iteration 1, a sell price of 7 and an original price of 10, it carries iteration 2
  // and a previous percentage of 30.
  const iteration = Number(label?.iteration ?? 0)
  return {
    itemNumber: Number(item.itemNbr),
    deptNumber: Number(item.acctDeptNbr),
    businessUnit: Number(site),
    countryCode: country,
    originalPrice: amountFor(item, VeskMarkDownItem.getItemPrice(item), quantity),
    quantity: configDetails.variableWeight ? 1 : units,
    iteration: iteration + 1,
    timestamp: dayjs().format(),
    expiresDays: expiryDays,
    // The country of origin does not affect the price.
    damageEntry: damageEntry?.markdownType === LOOSE_ITEMS ? { markdownType: LOOSE_ITEMS } : damageEntry,
    ...(label &&
      iteration > 0 && {
        prevMarkdownData: {
          prevMDPercentage: 100 - Math.round((label.sellPrice / label.originalPrice) * 100),
          prevMDQty: label.totalQuantity,
          prevMDTimestamp: label.createTimestamp,
        },
      }),
  }
}
