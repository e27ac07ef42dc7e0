import { wasCancelled } from '@/back-end/service-error'
import { $invAuditUtil } from '../../../common/inventory-audit-util.service'
import { inGroups } from '../../../common/item-lookup/batches'
import { loggedInAudit } from '../../../common/logged-in-audit'
import { refuse } from '../../../common/refuse'
import { zonesOf } from '../../../common/tag-zones'
import type { MissedItem } from '../../../services/adapters/audit-task'
import { AnnualAuditServices } from '../../../services/annualAudit.service'
import { isKRecount, type ListedTask } from '../choosing-a-place/listed-task'

/** The open tasks of a department: items that nobody counted, or tags sorted by number. */
export async function dayTasks(taskType: string, deptNbr: string): Promise<ListedTask[]> {
  if (taskType === 'MISSEDITEM') return loggedInAudit(AnnualAuditServices.GetLocationItemsMissed, { deptNbr })
  const tasks =
    taskType === 'RECOUNT'
      ? await loggedInAudit(AnnualAuditServices.GetLocationRecount, { deptNbr })
      : (await loggedInAudit(AnnualAuditServices.GetLocationCount, { taskType, deptNbr })).tasks
  return tasks.sort((one, other) => Number(one.location) - Number(other.location))
}

/** Adds to each tag the zone in which it stands. */
export async function withZones(tasks: ListedTask[]): Promise<ListedTask[]> {
  const isTag = (task: ListedTask) => !task.gtin && !isKRecount(task)
  if (!tasks.some(isTag)) return tasks
  const tags = tasks.map(({ location = '' }) => location)
  const zoneOf = await zonesOf(tags, () => refuse('errNoZones', '', 5000))
  return tasks.map((task) => (isTag(task) ? { ...task, zone: zoneOf(task.location!) } : task))
}

/** The catalog takes at most 75 UPCs in a request. */
const AT_ONCE = 75

/** The descriptions of the items that the catalog knows, by GTIN. */
export async function namesOf(items: readonly MissedItem[]): Promise<Map<number, string>> {
  const upcs = items.map(({ gtin }) => $invAuditUtil.removeCheckDigit(gtin))
  const answers = await Promise.all(inGroups(upcs, AT_ONCE).map(describe))
  return new Map(answers.flat().map(({ gtin, ItemDesc }) => [Number(gtin), ItemDesc]))
}

async function describe(list: number[]) {
  const described = await loggedInAudit(AnnualAuditServices.GetQuarnBasicInfo, { list }).catch((failure) => {
    if (wasCancelled(failure)) throw failure
    return []
  })
  // The list shows no places, so it neither waits for them nor tells that they are missing.
  loggedInAudit(AnnualAuditServices.GetQuarnProductLocation, { list }).catch(() => {})
  return described
}
