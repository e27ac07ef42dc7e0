/*
 * Keeps the ticks of the screen in `chosen`, starting from the stored selection; setFilter stores
 * them, broadcasts them and goes back.
 */
import { ref } from 'vue'
import { bus } from '@/core/bus'
import { toggled } from '@/core/formats/helpers'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { $kvFilter, type FilterDept } from '../chosen-departments'

/** The screen that chooses the departments to show. The choice takes effect when the associate confirms it. */
export function DeptsFilterController(screen: Screen<'deptsFilter'>) {
  const depts = screen.params.deptsToFilter ?? []
  const isAll = ref(false)
  const chosen = ref($kvFilter.getSelection())

  screen.header(() => ({ title: text('filterDeptText') }))

  function toggleAll() {
    // setFilter reads only `chosen`, so "all" is stored as an empty list whichever way isAll ends
    // up.
    isAll.value = !isAll.value
    chosen.value = []
  }

  function toggle({ nbr }: FilterDept) {
    isAll.value = false
    chosen.value = toggled(chosen.value, nbr)
  }

  function setFilter() {
    // Going through `depts` keeps their order and drops chosen numbers that are not listed: 7, 1
    // out of 1, 5, 7 gives 1, 7.
    const filteredDepts = depts.map(({ nbr }) => nbr).filter((nbr) => chosen.value.includes(nbr))
    $kvFilter.setSelection(filteredDepts)
    bus.broadcast('SET_FILTER', { filteredDepts })
    void screens.back()
  }

  return { depts, isAll, chosen, toggleAll, toggle, setFilter }
}
