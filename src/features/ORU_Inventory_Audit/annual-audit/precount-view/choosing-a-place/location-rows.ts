import { wasCancelled } from '@/back-end/service-error'
import { report } from '@/kit/ask-back-end'
import { inPopup } from '@/kit/telling'
import { $invAuditUtil } from '../../../common/inventory-audit-util.service'
import { inGroups } from '../../../common/item-lookup/batches'
import { loggedInAudit } from '../../../common/logged-in-audit'
import { findNodeLocations } from '../../../common/places'
import type { AuditTask } from '../../../services/adapters/audit-task'
import { AnnualAuditServices } from '../../../services/annualAudit.service'
import { CommonService } from '../../../services/common-service.service'

/** A precount with its department's name. A bin also has the text of its label. */
export interface LocationRow extends AuditTask {
  deptDesc: string
  binLabel?: string
}

/** The location service takes at most 10 locations in a request. */
const AT_ONCE = 10

/** The precounts of a fixture type that are to be counted, or audited. */
export const precountsToDo = (fixtureType: string, taskType: string) =>
  loggedInAudit(AnnualAuditServices.GetPreCountLocations, { fixtureType, taskType })

/** The same precounts, with their names and in order, as the list shows them. */
export async function locationRows(fixtureType: string, taskType: string): Promise<LocationRow[]> {
  const tasks = await precountsToDo(fixtureType, taskType)
  if (!tasks.length) return []
  const [nameOf, named] = await Promise.all([
    CommonService.getDeptName(),
    fixtureType === 'BIN' ? withBinNames(tasks) : tasks,
  ])
  const rows = named.map((task) => ({ ...task, fixtureType, deptDesc: nameOf(task.departmentId) }))
  return $invAuditUtil.locationSort(rows, ({ locationName = '', seqNbr }) => ({ locationName, seqNbr }))
}

/** If the names can't be looked up, the bins are listed without them. */
async function withBinNames(tasks: AuditTask[]) {
  try {
    const batches = inGroups(
      tasks.map(({ location }) => String(location)),
      AT_ONCE,
    )
    const found = await Promise.all(batches.map((locationArr) => findNodeLocations({ locationArr })))
    const bins = new Map(found.flat().map((bin) => [bin.sgln.trim(), bin]))
    return tasks.map((task) => {
      const { locationName = task.locationName, barcodeString } = bins.get(String(task.location)) ?? {}
      return { ...task, locationName, binLabel: barcodeString?.trim() }
    })
  } catch (failure) {
    if (wasCancelled(failure)) throw failure
    report(failure, inPopup('errUnableToGetBinNames'))
    return tasks
  }
}
