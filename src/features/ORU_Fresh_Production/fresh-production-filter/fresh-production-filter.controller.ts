import { computed, reactive } from 'vue'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { filterOf, setFilterOf, type FilteredArea } from '../planned/area-filter'

/** Which areas of a department the associate wants to see. Nothing changes before the filter is set. */
export function FreshProductionFilterController(screen: Screen<'fresh-production-filter'>) {
  const { freshProductionCategoryId = '' } = screen.params
  const areas = reactive(filterOf(freshProductionCategoryId).map((area) => ({ ...area })))
  const showsAll = computed(() => areas.every(({ visible }) => visible))

  screen.header(() => ({ title: text('freshProduction') }))

  function toggleAll() {
    const visible = !showsAll.value
    for (const area of areas) area.visible = visible
  }

  /** The first one that is chosen stands alone. */
  function toggle({ productAreaId }: FilteredArea) {
    const isFirst = showsAll.value
    for (const area of areas) {
      const isMeant = area.productAreaId === productAreaId
      if (isFirst) area.visible = isMeant
      else if (isMeant) area.visible = !area.visible
    }
  }

  function setFilter() {
    if (!areas.some(({ visible }) => visible))
      return $kvToastr.error(text('pleaseSelectAtLeastOneAreaToBeDisplayed'))
    setFilterOf(freshProductionCategoryId, areas)
    void screens.back()
  }

  return { areas, showsAll, toggleAll, toggle, setFilter }
}
