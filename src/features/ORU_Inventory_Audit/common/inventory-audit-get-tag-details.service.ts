import type { AuditTask } from '../services/adapters/audit-task'
import { AnnualAuditServices } from '../services/annualAudit.service'
import { withItemInfo, type ComparedItemInfo } from './counted-items'
import { $invAuditUtil } from './inventory-audit-util.service'
import { loggedInAudit } from './logged-in-audit'

/** The counts of a tag or a precount, item by item, in the order of the scans. */
export const $invAuditTagDetail = {
  async getTagDetails(tag: number | string): Promise<ComparedItemInfo[]> {
    const items = await loggedInAudit(AnnualAuditServices.GetItemsInventoryStatus, { tagid: tag })
    // The service may send no position for an item that it scanned. Such an item counts as scanned first.
    const scanned = items.map((item) => ({
      ...item,
      countSequence: item.countSequence.length ? item.countSequence : [1],
    }))
    return $invAuditUtil.editDetailsSort(await withItemInfo(scanned))
  },

  async getPrecountDetails({
    location,
    fixtureType = '',
    seqNbr = 1,
    departmentId = 0,
  }: AuditTask): Promise<ComparedItemInfo[]> {
    const precount = { fixtureType, seqNbr, dept: departmentId }
    const items = await loggedInAudit(AnnualAuditServices.GetItemsInventoryStatus, {
      tagid: location,
      precount,
    })
    return $invAuditUtil.editDetailsSort(await withItemInfo(items, { isAutoAdded: 'Y' }))
  },
}
