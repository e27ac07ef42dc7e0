import { ref, type Ref } from 'vue'
import { appCache } from '@/core/app-cache'
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import type { TextKey } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import type { FSSDepartment } from '../services/FSSDepartmentService'
import type { FixtureGroup } from '../services/FSSFixtureService'
import type { PlanSearch } from '../services/FSSPlanService'
import type { FeaturePlan } from '../services/feature-plan'
import { openScannedItems } from './find-item'

/** Both lists of features share the chosen departments and fixture, which stay in the app cache. */
const DEPARTMENTS = 'fss-Departments'
const FIXTURE = 'fss-Fixture'

interface SearchOptions {
  find: (search: PlanSearch) => Promise<FeaturePlan[]>
  startDate?: Ref<Date>
  whyFailed: TextKey
  /** Whether the form closes even if the search fails. */
  closesAnyway?: boolean
}

/** Searches features by department and fixture. The screen shows either the search form or the features found. */
export function useFeatureSearch(
  screen: Screen,
  { find, startDate, whyFailed, closesAnyway }: SearchOptions,
) {
  const departments = ref(appCache().get<FSSDepartment[]>(DEPARTMENTS) ?? [])
  const fixture = ref(appCache().get<FixtureGroup>(FIXTURE))
  const isEditing = ref(!(appCache().has(DEPARTMENTS) && appCache().has(FIXTURE)))
  const lacksDepartment = ref(false)
  const features = useAnswer(screen, {
    ask: async (search: PlanSearch) => inOrder(await $oruLoading.during(find(search), { holdsScans: false })),
    whyFailed,
    isQuiet: true,
  })

  const choice = (): PlanSearch => ({
    departments: [...departments.value],
    fixtureId: fixture.value?.id || 0,
    startDate: startDate?.value,
  })
  /** Until the fixture groups have loaded, no choice means all of them. */
  const chosen = () => JSON.stringify({ ...choice(), fixtureId: fixture.value?.id ?? 'null' })

  const keepChoice = () => {
    appCache().add(DEPARTMENTS, departments.value)
    appCache().add(FIXTURE, fixture.value)
  }

  openScannedItems(screen)
  if (!isEditing.value) void features.ask(choice())

  async function apply() {
    lacksDepartment.value = !departments.value.length
    if (lacksDepartment.value) return
    keepChoice()
    const asked = chosen()
    const isDone = (await features.ask(choice())) || closesAnyway
    // The associate may have cancelled the wait and changed the search meanwhile. The form then stays open.
    if (isDone && chosen() === asked) isEditing.value = false
  }

  let restore: (() => void) | undefined

  function edit() {
    const former = { departments: [...departments.value], fixture: fixture.value, start: startDate?.value }
    restore = () => {
      departments.value = former.departments
      fixture.value = former.fixture
      if (startDate) startDate.value = former.start!
    }
    isEditing.value = true
  }

  /** The back key closes the form and shows the former list, if there is one. */
  screen.onBack(() => {
    if (!isEditing.value || !restore) return false
    restore()
    keepChoice()
    isEditing.value = false
    if (!features.answer) void features.ask(choice())
    return true
  })

  return { departments, fixture, isEditing, lacksDepartment, features, edit, apply }
}

const inOrder = (features: readonly FeaturePlan[]) =>
  [...features].sort(
    (one, other) =>
      (one.department?.number ?? 0) - (other.department?.number ?? 0) ||
      String(one.fixtureType).localeCompare(other.fixtureType) ||
      (one.startKVWeek ?? 0) - (other.startKVWeek ?? 0),
  )
