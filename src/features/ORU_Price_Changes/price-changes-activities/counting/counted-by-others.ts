import { quantityOf, sum, type ShownQuantity } from '@/core/formats/quantity'
import { answerTo } from '@/kit/ask-back-end'
import { isStillTrue } from '@/kit/still-true'
import { PriceChangesActivitiesBusinessService } from '../../services/business-services/price-changes-activities.business-service'
import type { CountedForPrice } from './weighed-count'

interface Total {
  qty?: ShownQuantity
}

/** Comes before a total replaces the one in the store: whether that is still the one that the associate started from. */
export function isStillCounted(item: CountedForPrice, total: Total): Promise<boolean> {
  const shown = quantityOf(item.priceChangeQuantity)
  return isStillTrue({
    shown,
    async read() {
      const now = await readCount(item)
      // Where both have counted the same, there is nothing to decide.
      return now === quantityOf(total.qty) ? shown : now
    },
    whenNew(now) {
      // What the associate has entered stands.
      if ((quantityOf(total.qty) ?? 0) === shown) total.qty = now
      item.priceChangeQuantity = now
      return `${item.description}: ${now}`
    },
    whenFailed: 'failedToSaveFinancialCount',
  })
}

/** Comes before a weight is added or taken back: packages that colleagues have scanned meanwhile count, too. */
export async function takeCountOfOthers(item: CountedForPrice, total: Total): Promise<boolean> {
  const former = quantityOf(item.priceChangeQuantity)
  const reading = readCount(item).then((now) => ({ now }))
  const answer = await answerTo(reading, 'failedToSaveFinancialCount', { isChange: true })
  if (!answer) return false
  const { now } = answer
  if (now === former || now === undefined || former === undefined) return true
  // An emptied field stays empty.
  if (quantityOf(total.qty) !== undefined || !former) total.qty = sum(sum(total.qty || 0, now), -former)
  item.priceChangeQuantity = now
  return true
}

/** What the store has of the count by now. */
async function readCount({ itemNumber, priceChangeId, priceChangeQuantity, isSipc }: CountedForPrice) {
  const former = quantityOf(priceChangeQuantity)
  // Nobody else counts for a price change that was created here, and a count in doubt is put right by the next one.
  if (isSipc || former === undefined) return former
  const waiting = await PriceChangesActivitiesBusinessService.getWaiting(itemNumber)
  const same = waiting.find((one) => one.priceChangeId === priceChangeId)
  return quantityOf(same?.priceChangeQuantity) ?? former
}
