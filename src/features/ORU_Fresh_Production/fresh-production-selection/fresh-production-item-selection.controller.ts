/*
 * Loads the plan of one category and shows the areas that its filter leaves visible. Each list
 * passes through `prepared`, which sets the current shifts and the filter in the records
 * themselves. The list is loaded on each entry, and `freshItemProduced` adds a recorded order even
 * if that load fails.
 */
import dayjs from 'dayjs'
import { computed, ref } from 'vue'
import { sum } from '@/core/formats/quantity'
import { $oruLoading } from '@/core/overlays/loading'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { useAnswer, type Answer } from '@/kit/ask-back-end'
import { applyFilter, setFilterOf } from '../planned/area-filter'
import { production, type Flow } from '../planned/flows'
import { tellNotLoaded } from '../planned/telling'
import { takeCurrentShift } from '../services/current-shift'
import {
  itemsOf,
  type ChosenItem,
  type FreshProductArea,
  type FreshSellItem,
} from '../services/freshProduction.records'
import { FreshProductionWebService } from '../services/freshProduction.service'

/** Lists what a department produces in the current shift, by area. */
export function FreshProductionItemSelectionController(
  screen: Screen<Flow['items']>,
  flow: Flow = production,
) {
  const { freshProductionCategoryId = '' } = screen.params
  const isFiltered = ref(false)
  // The type is written out because the functions inside refer to `areas` itself, so it can't be
  // inferred.
  const areas: Answer<[], FreshProductArea[]> = useAnswer(screen, {
    async ask() {
      const call = FreshProductionWebService.getFreshProductionItems({
        user: user.getUser(),
        date: dayjs().format('MM-DD-YYYY'),
        reportType: freshProductionCategoryId,
      })
      // A reload doesn't block the screen while the associate records production.
      return prepared(await (areas.answer && flow === production ? call : $oruLoading.during(call)))
    },
    whyFailed: 'failedToLoadItems',
    // A list that is already there stays, and only a message tells of the failure.
    whenFailed: () => areas.answer && tellNotLoaded(),
    isQuiet: true,
  })

  screen.header(() => ({ title: text(flow.title) }))
  // On the way back, the filter or the current shift may have changed since the list was loaded.
  screen.onBeforeEnter(() => void (areas.answer && prepared(areas.answer)))
  screen.onEntered(() => void areas.ask())
  screen.on('freshItemProduced', (upcNbr, shiftId, quantity) => {
    const item = itemsOf(areas.answer ?? []).find((one) => one.upcNbr === upcNbr)
    const shift = item?.shiftList.find((one) => one.shiftId === shiftId)
    // The quantity may be a string, and `+` would join 4 and "5" to "45".
    if (shift) shift.todayActualProductionQty = sum(shift.todayActualProductionQty, quantity)
  })

  function prepared(list: FreshProductArea[]) {
    itemsOf(list).forEach(takeCurrentShift)
    isFiltered.value = applyFilter(freshProductionCategoryId, list)
    return list
  }

  function openFilter() {
    // The filter screen reads the areas as soon as it opens, so they must be stored first.
    setFilterOf(freshProductionCategoryId, areas.answer!)
    void $stateLoader.go('fresh-production-filter', { freshProductionCategoryId })
  }

  // The item screen gets a copy as text, so its changes don't reach this list by themselves.
  const open = (item: FreshSellItem) =>
    void $stateLoader.go(flow.item, { selectedItem: JSON.stringify(chosen(item)) })
  const chosen = (item: FreshSellItem): ChosenItem => ({ ...item, category: freshProductionCategoryId })

  const shown = computed(() => areas.answer?.filter(({ visible }) => visible))
  return { flow, areas, shown, isFiltered, openFilter, open }
}
