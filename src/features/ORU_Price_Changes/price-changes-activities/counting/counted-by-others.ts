import { quantityOf, sum, type ShownQuantity } from '@/core/formats/quantity'
import { answerTo } from '@/kit/ask-back-end'
import { isStillTrue } from '@/kit/still-true'
import { itemsIn } from '../../services/adapters/pending-exceptions'
import { PriceChangesActivitiesBusinessService } from '../../services/business-services/price-changes-activities.business-service'
import { allWorkTypes } from '../../services/business-services/price-changes-configuration.business-service'
import type { CountedForPrice } from './weighed-count'

interface Total {
  qty?: ShownQuantity
}

/**
 * Called before a total replaces the one in the store. Resolves to false if a colleague has changed the total there
 * in the meantime.
 */
export function isStillCounted(item: CountedForPrice, total: Total): Promise<boolean> {
  const shown = quantityOf(item.priceChangeQuantity)
  return isStillTrue({
    shown,
    async read() {
      const now = await readCount(item)
      // If a colleague has counted the same quantity, there is nothing to decide.
      return now === quantityOf(total.qty) ? shown : now
    },
    whenNew(now) {
      // An entry that the associate has changed stays as it is.
      if ((quantityOf(total.qty) ?? 0) === shown) total.qty = now
      item.priceChangeQuantity = now
      return `${item.description}: ${now}`
    },
    whenFailed: 'failedToSaveFinancialCount',
  })
}

/** Called before a weight is added or taken back. Adds the packages that colleagues have scanned in the meantime. */
export async function takeCountOfOthers(item: CountedForPrice, total: Total): Promise<boolean> {
  const former = quantityOf(item.priceChangeQuantity)
  const reading = readCount(item).then((now) => ({ now }))
  const answer = await answerTo(reading, 'failedToSaveFinancialCount', { isChange: true })
  if (!answer) return false
  const { now } = answer
  if (now === former || now === undefined || former === undefined) return true
  // A field that the associate has emptied stays empty.
  if (quantityOf(total.qty) !== undefined || !former) total.qty = sum(sum(total.qty || 0, now), -former)
  item.priceChangeQuantity = now
  return true
}

/** Reads which quantity the store has now. */
async function readCount(item: CountedForPrice) {
  const former = quantityOf(item.priceChangeQuantity)
  // Only this device counts for a price change that it has created. If the reply to a count was lost, the next count
  // corrects it.
  return item.isSipc || former === undefined ? former : ((await countAtStore(item)) ?? former)
}

/** The quantity that was counted so far. Undefined if the price change is no longer pending. */
export async function countAtStore({ upc, priceChangeId, acctDeptNbr }: CountedForPrice) {
  const skuActivityCode = allWorkTypes()
  // The second list is longer. It has the item if a colleague has submitted the count.
  for (const screenActionCodeList of [['CNT', 'SCNT'], ['PRT']]) {
    const query = { deptNum: acctDeptNbr, skuActivityCode, screenActionCodeList, forApp: true } as const
    const pending = itemsIn(await PriceChangesActivitiesBusinessService.getPendingExceptions(query))
    const same = pending.find((one) => one.priceChangeId === priceChangeId && Number(one.upc) === Number(upc))
    if (same) return same.priceChangeQuantity
  }
}
