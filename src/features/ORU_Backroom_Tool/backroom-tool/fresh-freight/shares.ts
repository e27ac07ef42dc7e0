import type { FreshFreightResult } from '../../services/adapters/backroomTool-adapter.service'
import { BackroomToolBulk } from '../backroom-tool-bulk.service'

/**
 * Splits a case: `wanted` is the need of the sales floor, `stocked` goes there at once, `kept` stays in the backroom.
 * For a bulk item, `wanted` and `kept` are in cases and half cases, and `stocked` is in the item's own unit. If bins
 * hold older stock, the sales floor is filled from there, and the whole new case stays.
 */
export function sharesOf({ itemDetails, returnQty: need, binList }: FreshFreightResult, isBulk: boolean) {
  const inCase = itemDetails.casePackQty || need
  const whole = isBulk ? 1 : inCase
  const wanted = isBulk ? Math.min(1, BackroomToolBulk.inCases(need, inCase)) : need
  const stocked = isBulk ? Math.ceil(wanted * inCase) : Math.min(need, inCase)
  const rest = isBulk ? 1 - wanted : inCase - stocked
  return { whole, wanted, stocked, kept: binList.length ? whole : rest }
}
