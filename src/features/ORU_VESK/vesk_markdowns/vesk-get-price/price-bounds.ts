/*
 * Works out the price range around a suggested price, rounded at the end.
 */
import { round10 } from '@/core/formats/helpers'
import type { ItemConfigSummary } from '../../services/vesk.records'

/** The lowest and the highest price that the associate may enter. */
export function priceBounds(
  { minimumSellPrice, overrideVariance }: Partial<ItemConfigSummary>,
  suggested: number,
  current: number,
) {
  let lowest = Math.min(minimumSellPrice ?? suggested, suggested)
  let highest = current
  if (overrideVariance !== undefined) {
    // With 4.00 suggested, 5.00 current, a minimum of 3.00 and a variance of 10, the range is 3.60
    // to 4.40.
    const variance = (suggested * overrideVariance) / 100
    const varied = suggested - variance
    lowest = Math.max(minimumSellPrice ?? (varied > 0 ? varied : suggested), varied)
    highest = Math.min(suggested + variance, current)
  }
  return { lowest: round10(lowest, -2), highest: round10(highest, -2) }
}
