/*
 * Loads the items in two requests: a first page at once, then the whole list if the department has
 * more. `items` joins the two answers, and `shown` limits how far the second one is revealed.
 */
import { computed, ref } from 'vue'
import { failedWith, wasCancelled } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { leaveEmpty } from '@/kit/telling'
import type { LongTermOutItem } from '../services/adapters/longTermOuts-adapter.service'
import { LongTermOutsServices } from '../services/longTermOuts.service'
import { SECTION, titleOfOuts } from './naming'

const PAGE = 20
/**
 * As `maxRecords`, 0 asks for the whole list, not for nothing.
 */
const ALL = 0

/** Lists the items that can't be supplied for a long time. The first 20 show at once, while the others are loaded. */
export function LongTermOutsMainController(screen: Screen<'longTermOutsMain'>) {
  const { deptNbr = 'all', numOuts = '' } = screen.params
  const allDepts = deptNbr === 'all'
  const deptList = allDepts ? [] : deptNbr.split(',')
  // Grows by a page only once the visible items fill it. With 30 items it goes from 20 to 40 and
  // stays there, since 30 is less than 40.
  const shown = ref(PAGE)

  screen.header(() => ({ title: titleOfOuts() }))
  screen.onEntered(() => $kvToastr.clear())

  const ask = (maxRecords: number) =>
    logged(SECTION, LongTermOutsServices.getLongTermOutsByDeptDetails, { allDepts, deptList, maxRecords })

  const all = useAnswer(screen, {
    ask: () => ask(ALL),
    whyFailed: 'errorFetchingRemainingRecords',
    isQuiet: true,
  })
  const first = useAnswer(screen, {
    ask: () => ask(PAGE),
    // An empty `numOuts` parses to NaN, which isn't greater than 20, so no second request follows;
    // neither does one for exactly 20.
    whenAnswered: () => void (parseInt(numOuts) > PAGE && all.ask()),
    whyFailed: 'errItemDetails',
    // The order matters: a cancelled request must stay silent, and a 404 means an empty list, not
    // an error.
    whenFailed(failure) {
      if (wasCancelled(failure)) return
      if (failedWith(failure, 404)) return void leaveEmpty('noDCOutsForDeptText')
      void screens.back()
      $kvToastr.error(text('errItemDetails'), 2000)
    },
  })
  void first.ask()

  // The whole list repeats the first page, so its first 20 are skipped. At `shown` 20 the slice is
  // empty; at 40 it adds items 21 to 40. Both answers must have the same order.
  const items = computed(() => [...(first.answer ?? []), ...(all.answer ?? []).slice(PAGE, shown.value)])

  return {
    first,
    /** All items, including the first 20. */
    all,
    items,
    open: ({ upc }: LongTermOutItem) => void $stateLoader.go('item-lookup', { upc: upc.trim() }),
    /** Shows 20 more. If they haven't arrived yet, they appear as soon as they do. */
    showMore: () => void (items.value.length >= shown.value && (shown.value += PAGE)),
  }
}
