/*
 * Loads the items on which a precount and its audit disagree, and adds descriptions and prices to
 * them. The names of the two counts are passed through unchanged.
 */
import type { Mismatch } from '../services/adapters/annualAudit-adapter.service'
import { AnnualAuditServices } from '../services/annualAudit.service'
import { placeOf, type CountTaskLocation } from './count-task'
import { withItemInfo, type ComparedItemInfo } from './counted-items'
import { $itemDataCache } from './item-data-cache.service'
import { loggedInAudit } from './logged-in-audit'

export type PrecountMismatch = Mismatch<ComparedItemInfo>

export const $invAuditGetMismatch = {
  /** The items for which an audit differs from its precount. The list is empty if both agree. */
  async getPrecountMismatch(task: CountTaskLocation): Promise<PrecountMismatch> {
    const { seqNbr = 1, ...place } = placeOf(task)
    const { items, ...names } = await loggedInAudit(AnnualAuditServices.GetCountMismatch, {
      ...place,
      seqNbr,
    })
    // Must come before `withItemInfo`, which fills this cache and then reads it to match each row
    // with its item.
    $itemDataCache.removeItemData()
    return { ...names, items: await withItemInfo(items, { hasToShowNof: true, isAutoAdded: 'Y' }) }
  },
}
