import { computed } from 'vue'
import { formatName } from '@/core/formats/helpers'
import type { Screen } from '@/core/screens/screen'
import { user } from '@/core/user'
import { report, useAnswer } from '@/kit/ask-back-end'
import type { DeptWork } from '@/shared/departments/dept-work.vue'
import type { HuntDepartmentCount } from '../../services/adapters/sectionWork-adapter.service'
import { SectionWorkServices } from '../../services/sectionWork.service'
import { reportOnClosed } from './close-section'
import { logEvent } from './events'
import { handInUnsent } from './reports'
import { today } from './section-audit'

/** The departments that have sections to audit or items to get. */
export function useWork(screen: Screen) {
  let summary: ReturnType<typeof SectionWorkServices.GetSectionAuditSummary>
  const gets = useAnswer(screen, {
    ask: () => countGetsOf(today()),
    whyFailed: 'errGetListInfo',
    /** With sections to audit, the list is useful even without the gets, and a message says that they are missing. */
    whenFailed: (failure) =>
      void summary.then(({ length }) => length && report(failure, 'errGetListInfo')).catch(() => {}),
    isQuiet: true,
  })
  const sections = useAnswer(screen, {
    async ask() {
      summary = SectionWorkServices.GetSectionAuditSummary({ user: user.getUser() })
      logEvent('SECTION_WORK_SELECTED', 'SYSTEM')
      // Some departments have only gets. The list waits for them: rows that appear later would move others just as
      // the associate taps.
      const [found] = await Promise.all([summary, countGets(gets.ask).counted])
      return found
    },
    whyFailed: 'errDeptList',
  })

  const depts = computed(() => {
    const listed = (sections.answer ?? []).map(({ nbr, desc, sections }): DeptWork => ({
      nbr,
      desc: formatName(desc),
      counts: [sections, 0],
    }))
    for (const entry of gets.answer ?? []) addGets(listed, entry)
    return listed
  })

  return { sections, gets, depts }
}

/** The number of items to get on a day, by department. */
export const countGetsOf = (auditDate: string): Promise<HuntDepartmentCount[]> =>
  SectionWorkServices.GetHuntDeptSummary({ user: user.getUser(), auditDate })

/**
 * Counts the items to get. If older reports reach the back end meanwhile, the items are counted again, because each
 * report adds some.
 */
export function countGets(count: () => Promise<unknown>) {
  const counted = count()
  const arrivals = Promise.all([handInUnsent(), handInClosed()])
  const isComplete = Promise.all([arrivals, counted]).then(([arrived]) => arrived.some(Boolean) && count())
  return { counted, isComplete }
}

/** Sends the reports of sections that turn out to be closed, though their closing got no answer. */
const handInClosed = async () => (await reportOnClosed()) && handInUnsent().then(() => true)

/** Adds a department that has gets but no sections to audit, in the order of the department numbers. */
function addGets(depts: DeptWork[], { departmentNo, departmentDesc, count }: HuntDepartmentCount) {
  const number = Number(departmentNo)
  const known = depts.find(({ nbr }) => Number(nbr) === number)
  if (known) known.counts = [known.counts[0], count]
  else {
    const next = depts.findIndex(({ nbr }) => Number(nbr) > number)
    const desc = formatName(/^\d/.test(departmentDesc) ? departmentDesc : `${number} ${departmentDesc}`)
    depts.splice(next < 0 ? depts.length : next, 0, { nbr: String(number), desc, counts: [0, count] })
  }
}
