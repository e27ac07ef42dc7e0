import { wasCancelled } from '@/back-end/service-error'
import { text } from '@/core/text'
import { answerTo } from '@/kit/ask-back-end'
import { inPopup } from '@/kit/telling'
import { refusalOf } from '../../../common/audit-refusal'
import { $invAuditTagDetail } from '../../../common/inventory-audit-get-tag-details.service'
import { loggedInAudit } from '../../../common/logged-in-audit'
import { refuse } from '../../../common/refuse'
import { displayOfFixture, displayOfZone } from '../../../common/tag-location'
import type { AuditTask } from '../../../services/adapters/audit-task'
import { AnnualAuditServices } from '../../../services/annualAudit.service'
import { CommonService } from '../../../services/common-service.service'
import type { CountDetails } from '../count-details'

/** The service's and the store's counts at a tag. Resolves to undefined after a message if they can't be loaded. */
export async function tagDetails(tag: number | string): Promise<CountDetails | undefined> {
  const explain = (failure: unknown) => void (wasCancelled(failure) || refuse('errGetScanDetails'))
  const zones = await answerTo(loggedInAudit(AnnualAuditServices.GetZones, { items: [tag] }), explain)
  return zones && detailsInZone(tag, zones[0]?.zoneName ?? '')
}

/** The counts at a tag whose zone is known. */
export async function detailsInZone(tag: number | string, zone: string): Promise<CountDetails | undefined> {
  const items = await answerTo($invAuditTagDetail.getTagDetails(tag), explainTag)
  if (!items) return
  return {
    view: 'inventoryStatus',
    task: { location: String(tag) },
    items,
    countedTxt: { first: text('service'), second: text('store') },
    display: displayOfZone(zone),
  }
}

/** The counts of a released precount. Some tasks don't name their label, so it is passed as well. */
export async function precountDetails(task: AuditTask, label: string): Promise<CountDetails | undefined> {
  const { fixtureType = '', departmentId, barcodeId = label } = task
  const found = await answerTo(
    Promise.all([$invAuditTagDetail.getPrecountDetails(task), CommonService.getDeptName()]),
    explainPrecount,
  )
  if (!found) return
  const [items, nameOf] = found
  return {
    view: 'count',
    task: { fixtureType, barcodeId, deptDesc: nameOf(departmentId) },
    items,
    display: displayOfFixture(fixtureType),
  }
}

/** The task that was released last. If none was released, the first one. */
export const releasedOf = (tasks: readonly AuditTask[]): AuditTask | undefined =>
  tasks.filter(({ type }) => type === 'RELEASE').pop() ?? tasks[0]

const explainTag = (failure: unknown) =>
  inPopup(refusalOf(failure).code === '005' ? 'recountInProgressTxt' : 'errGetDetails')(failure)

const explainPrecount = (failure: unknown) =>
  refusalOf(failure).code === '009' ? refuse('noContentForPrecount') : inPopup('errGetDetails')(failure)
