import { formatName } from '@/core/formats/helpers'
import { $kvToastr } from '@/core/overlays/toastr'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { unlessCancelled } from '@/kit/telling'
import type { DeptWork } from '@/shared/departments/dept-work.vue'
import { SectionWorkServices, type HuntDepartmentCount } from '../../services/sectionWork.service'
import { handInUnsent } from './close-section'
import { logEvent } from './events'
import { today } from './section-audit'

interface Work {
  /** With their sections to audit and their items to get. */
  depts: DeptWork[]
  /** There may be items to get that are not listed. */
  lacksGets: boolean
}

export async function findWork(): Promise<Work> {
  const handedIn = handInUnsent()
  const summary = SectionWorkServices.GetSectionAuditSummary({ user: user.getUser() })
  logEvent('SECTION_WORK_SELECTED', 'SYSTEM')
  const depts = (await summary).map(({ nbr, desc, sections }): DeptWork => ({
    nbr,
    desc: formatName(desc),
    counts: [sections, 0],
  }))
  // What they tell of is to be fetched, too.
  await handedIn
  const gets = await getsOfToday()
  for (const entry of gets ?? []) addGets(depts, entry)
  return { depts, lacksGets: !gets }
}

/** The associate is told when that can't be had. */
export const getsOfToday = (): Promise<HuntDepartmentCount[] | undefined> =>
  SectionWorkServices.GetHuntDeptSummary({ user: user.getUser(), auditDate: today() }).catch(
    unlessCancelled(() => $kvToastr.error(text('errGetListInfo'), 3000)),
  )

/** A department without sections to audit is listed by its number, too. */
function addGets(depts: DeptWork[], { departmentNo, departmentDesc = '', count }: HuntDepartmentCount) {
  const number = Number(departmentNo)
  const known = depts.find(({ nbr }) => Number(nbr) === number)
  if (known) known.counts = [known.counts[0], Number(count)]
  else {
    const next = depts.findIndex(({ nbr }) => Number(nbr) > number)
    const desc = formatName(/^\d/.test(departmentDesc) ? departmentDesc : `${number} ${departmentDesc}`)
    depts.splice(next < 0 ? depts.length : next, 0, { nbr: String(number), desc, counts: [0, Number(count)] })
  }
}
