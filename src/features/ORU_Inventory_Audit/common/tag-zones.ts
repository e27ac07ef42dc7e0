import { wasCancelled } from '@/back-end/service-error'
import { AnnualAuditServices } from '../services/annualAudit.service'
import type { TagZone } from '../services/task.operations'
import { loggedInAudit } from './logged-in-audit'

/** Looks up the zones of tags. Without an answer, the tags are shown without zones. */
export async function zonesOf(
  items: readonly (number | string)[],
  whenFailed: () => void,
): Promise<(tag: number | string) => TagZone | undefined> {
  const zones = await loggedInAudit(AnnualAuditServices.GetZones, { items }).catch((failure) => {
    if (wasCancelled(failure)) throw failure
    whenFailed()
    return []
  })
  return (tag) => zones.find(({ tagId }) => String(tagId) === String(tag))
}
