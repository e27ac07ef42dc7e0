/*
 * Leads from the list of departments into the work, by a tap on a department or a scanned section
 * label. A tap first looks for bins to cap, and the department opens only if there are none. A
 * scan bypasses the department and goes straight to the check of the section's labels. Each entry
 * lays down the section in hand and asks for the list again.
 */
import { computed, ref } from 'vue'
import { AuditServicePublic } from '@/back-end/operations/audit'
import { orNone } from '@/back-end/service-error'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { bus } from '@/core/bus'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { answerTo } from '@/kit/ask-back-end'
import { inPopup } from '@/kit/telling'
import { $kvFilter } from '@/shared/departments/chosen-departments'
import type { DeptWork } from '@/shared/departments/dept-work.vue'
import { showBinsToCap } from './working-a-section/bins-to-cap'
import { logEvent } from './working-a-section/events'
import { useWork } from './working-a-section/find-work'
import { laySectionDown } from './working-a-section/section-in-hand'
import { findSection, startSection } from './working-a-section/start-section'
import { leavingBy } from './working-a-section/way-back'

/**
 * The departments that have work. The associate taps one, or scans a section's label to start its audit right away.
 */
export function SectionWorkMainController(screen: Screen<'sectionWorkDepts'>) {
  const chosen = ref($kvFilter.getSelection())
  const { sections, gets, depts } = useWork(screen)

  screen.header(() => ({
    title: text('sectionWork'),
    back: leavingBy(() => screens.returnTo('main-sales-floor-tool')),
    hidesBack: screens.behind?.state !== 'main-sales-floor-tool',
  }))
  screen.onBeforeEnter(() => {
    // The filter is shared with other lists and may have changed since this screen was set up. The
    // shown departments are computed from this copy, so it must be read again.
    chosen.value = $kvFilter.getSelection()
    laySectionDown()
    // Once there is an answer, coming back to this screen doesn't count as selecting section work
    // again.
    if (!sections.answer) logEvent('SECTION_WORK_SELECTED', 'CLICKED')
    void sections.ask()
  })
  screen.on('scanned', startScanned)

  return {
    sections,
    gets,
    hasWork: computed(() => depts.value.length > 0),
    depts: computed(() => $kvFilter.getModifiedDeptList(depts.value, chosen.value)),
    choose,

    filter() {
      logEvent('FILTER', 'CLICKED')
      bus.on('SET_FILTER', tellFilter)
      void $stateLoader.go('deptsFilter', { deptsToFilter: depts.value })
    },
  }
}

/** Other lists use the same filter. Only a change from this screen is logged. */
const tellFilter = ({ filteredDepts: departments }: { filteredDepts: string[] }) =>
  screens.behind?.state === 'sectionWorkDepts' && logEvent('SET_FILTER', 'CLICKED', { departments })

async function startScanned(label = '') {
  logEvent('AL_SELECTED', 'SCANNED')
  const place = await findSection(label)
  // The department's screen passes true for a section that its list lacks. Here, every scanned
  // section starts that way.
  const work = place && (await startSection(place, true))
  if (work) void $stateLoader.go('sectionWorkCheckMod', { work })
}

/** Opens a department. If bins with its items still need to be capped, they are shown first. */
async function choose({ nbr, desc, counts }: DeptWork) {
  const about = { departments: [nbr] }
  logEvent('DEPT_SELECTED', 'CLICKED', about)
  const asked = AuditServicePublic.GetDeptBinAuditSummary({
    user: user.getUser(),
    allDepts: false,
    deptNbrs: [nbr],
    auditTypeList: [4, 7],
  })
  logEvent('DEPT_SELECTED', 'SYSTEM', about)
  const bins = await answerTo(orNone(asked, 200), inPopup('errBinList'))
  // An empty list opens the department, but without any list the associate stays here.
  if (bins?.length) showBinsToCap(bins, { deptNbr: nbr, desc })
  else if (bins) {
    // The order matters: counts of [3, 5] become 3 picks for the sections tab and 5 for the get
    // tab.
    const [deptPicks, huntsCount] = counts
    void $stateLoader.go('sectionWorkCatg', { deptNbrs: nbr, deptPicks, huntsCount })
  }
}
