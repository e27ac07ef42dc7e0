import { computed, reactive } from 'vue'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { filterOf, setFilterOf, type FilteredArea } from '../planned/area-filter'

/**
 * Lets the associate choose the areas of a department to show. The choice applies only once "Set filter" is tapped.
 */
export function FreshProductionFilterController(screen: Screen<'fresh-production-filter'>) {
  const { freshProductionCategoryId = '' } = screen.params
  const areas = reactive(filterOf(freshProductionCategoryId).map((area) => ({ ...area })))
  const showsAll = computed(() => areas.every(({ visible }) => visible))

  screen.header(() => ({ title: text('freshProduction') }))

  function toggleAll() {
    const visible = !showsAll.value
    for (const area of areas) area.visible = visible
  }

  /** While all areas are chosen, tapping one chooses it alone. */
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
