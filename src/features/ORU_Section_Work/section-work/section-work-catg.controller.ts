import { computed, ref } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer } from '@/kit/ask-back-end'
import { leaveEmpty } from '@/kit/telling'
import type { SectionAuditEntry } from '../services/adapters/sectionWork-adapter.service'
import { SectionWorkServices } from '../services/sectionWork.service'
import { logEvent } from './working-a-section/events'
import { laySectionDown } from './working-a-section/section-in-hand'
import { findSection, startSection } from './working-a-section/start-section'
import { leavingBy } from './working-a-section/way-back'
import { useGets } from './working-gets/use-gets'

/** The work of a department: sections to audit, and items to get. The associate taps a section or scans its label. */
export function SectionWorkCatgController(screen: Screen<'sectionWorkCatg'>) {
  const { deptNbrs = '', deptPicks, huntsCount } = screen.params
  const departments = deptNbrs.split(',')
  const tab = ref<'sections' | 'get'>('sections')
  const gets = useGets(screen, {
    department: departments[0]!,
    count: huntsCount === undefined ? undefined : Number(huntsCount),
    whenNoneLeft: () => (tab.value = 'sections'),
  })
  /**
   * The list of departments has just passed the number of gets. After work in a section, there may be more, so they
   * are counted again.
   */
  const isCounted = () => huntsCount !== undefined && screens.justLeft?.state === 'sectionWorkDepts'

  const sections = useAnswer(screen, {
    async ask() {
      const asked = SectionWorkServices.GetSectionAuditDetails({
        user: user.getUser(),
        deptNbrs: departments,
      })
      logEvent('DEPT_SELECTED', 'SYSTEM')
      const counted = isCounted() ? undefined : gets.recount()
      const found = await asked
      if (!found.length) await counted
      return found
    },
    whenAnswered(found) {
      if (found.length) return
      if (gets.count !== 0) return showGets()
      void leaveEmpty('noAuditsOrGets', leave)
    },
    whyFailed: 'errSecAuditDet',
  })

  screen.header(() => ({ title: text('sectionWork'), back: leavingBy(leave) }))
  screen.onBeforeEnter(() => {
    laySectionDown()
    if (screens.justLeft?.state === 'edit-inventory') return void gets.load()
    tab.value = 'sections'
    void sections.ask()
  })
  screen.on('scanned', (label = '') => (tab.value === 'get' ? gets.scan(label) : startScanned(label)))

  function showGets() {
    tab.value = 'get'
    void gets.startOver()
  }

  async function startScanned(label: string) {
    logEvent('AL_SELECTED', 'SCANNED')
    const work = await start(label)
    if (work) void $stateLoader.go('sectionWorkCheckMod', { work })
  }

  /** The label may belong to a section without a planned audit. It can be worked, too. */
  async function start(label: string) {
    const place = await findSection(label)
    if (!place) return
    const isListed = sections.answer?.some(({ sectionId }) => sectionId === place.sectionId)
    if (!isListed) logEvent('IMPROMPTU_AUDIT_STARTED', 'SYSTEM')
    return startSection(place, !isListed)
  }

  return {
    sections,
    gets,
    tab,
    tabs: computed(() => [
      {
        name: 'sections' as const,
        text: text('sectionsText').toUpperCase(),
        count: (sections.answer ? sections.answer.length : Number(deptPicks)) || undefined,
      },
      { name: 'get' as const, text: text('get').toUpperCase(), count: gets.count || undefined },
    ]),
    department: `${text('deptText')} ${departments[0]}`,

    show(chosen: 'sections' | 'get') {
      logEvent(chosen === 'get' ? 'GETS_TAB_SELECTED' : 'SECTIONS_TAB_SELECTED', 'CLICKED')
      if (chosen === 'get') showGets()
      else tab.value = chosen
    },

    /**
     * The next screen asks for the section's label, which proves that the associate stands at the right shelf. A
     * modular without a location gets one there.
     */
    async choose({ sectionId, modulars }: SectionAuditEntry) {
      logEvent('AL_SELECTED', 'CLICKED')
      const work = sectionId ? await start(sectionId) : { modulars }
      if (work) void $stateLoader.go('sectionWorkScanAL', { work })
    },
  }
}

const leave = () => screens.returnTo('sectionWorkDepts')
