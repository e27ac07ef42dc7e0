import { AnnualAuditServices } from '../services/annualAudit.service'
import type { CountTaskLocation } from './count-task'
import { withItemInfo, type CountedItem } from './counted-items'
import { $itemDataCache } from './item-data-cache.service'
import { logged } from './logged'

export interface PrecountMismatch {
  /** What the two counts are called. */
  counted: string
  audited: string
  items: CountedItem[]
}

export const $invAuditGetMismatch = {
  /** Where the audit of a precount differs from it; no items where both agree. */
  async getPrecountMismatch({
    departmentId,
    location,
    fixtureType,
    seqNbr = 1,
  }: CountTaskLocation): Promise<PrecountMismatch> {
    const { items, ...names } = await logged(AnnualAuditServices.GetCountMismatch, {
      deptNbr: departmentId ?? 0,
      location: location ?? '',
      fixtureType,
      seqNbr,
    })
    $itemDataCache.removeItemData()
    return { ...names, items: await withItemInfo(items, { hasToShowNof: true, isAutoAdded: 'Y' }) }
  },
}
