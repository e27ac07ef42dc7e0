import { computed } from 'vue'
import { wasCancelled } from '@/back-end/service-error'
import { formatName } from '@/core/formats/helpers'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { inPopup } from '@/kit/telling'
import type { DeptWork } from '@/shared/departments/dept-work.vue'
import { SectionWorkServices, type HuntDepartmentCount } from '../../services/sectionWork.service'
import { settleClosings } from './close-section'
import { logEvent } from './events'
import { handInUnsent } from './reports'
import { today } from './section-audit'

/** The departments show with their sections to audit. The numbers of their items to get follow. */
export function useWork(screen: Screen) {
  const gets = useAnswer(screen, { ask: getsOfToday, whenFailed: tellNoGets, isQuiet: true })
  const sections = useAnswer(screen, {
    async ask() {
      const summary = SectionWorkServices.GetSectionAuditSummary({ user: user.getUser() })
      logEvent('SECTION_WORK_SELECTED', 'SYSTEM')
      const found = await summary
      const counted = gets.ask()
      if (!found.length) await counted
      return found
    },
    whenFailed: inPopup('errDeptList'),
  })

  const depts = computed(() => {
    const noGets = gets.answer || gets.hasFailed ? 0 : undefined
    const listed = (sections.answer ?? []).map(({ nbr, desc, sections }): DeptWork => ({
      nbr,
      desc: formatName(desc),
      counts: [sections, noGets],
    }))
    for (const entry of gets.answer ?? []) addGets(listed, entry)
    return listed
  })

  return { sections, gets, depts }
}

export async function getsOfToday(): Promise<HuntDepartmentCount[]> {
  // What was found in the sections that were closed is to be fetched, too.
  await settleClosings().catch(() => {})
  await handInUnsent()
  return SectionWorkServices.GetHuntDeptSummary({ user: user.getUser(), auditDate: today() })
}

export function tellNoGets(failure: unknown): undefined {
  if (!wasCancelled(failure)) $kvToastr.error(text('errGetListInfo'), 3000)
}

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
