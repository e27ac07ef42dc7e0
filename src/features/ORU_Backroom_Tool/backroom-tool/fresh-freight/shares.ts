import type { FreshFreightResult } from '../../services/adapters/backroomTool-adapter.service'
import { BackroomToolBulk } from '../backroom-tool-bulk.service'

/**
 * What becomes of a case: how much is wanted on the sales floor, what goes there at once, and what stays in the
 * backroom. A bulk item is shown in cases, and half ones; what goes to the sales floor is told in its own unit.
 * As long as bins hold some, the oldest is taken from there, and the whole case stays.
 */
export function sharesOf({ itemDetails, returnQty: need, binList }: FreshFreightResult, isBulk: boolean) {
  const inCase = itemDetails.casePackQty || need
  const whole = isBulk ? 1 : inCase
  const wanted = isBulk ? Math.min(1, BackroomToolBulk.inCases(need, inCase)) : need
  const stocked = isBulk ? Math.ceil(wanted * inCase) : Math.min(need, inCase)
  const rest = isBulk ? 1 - wanted : inCase - stocked
  return { whole, wanted, stocked, kept: binList.length ? whole : rest }
}
