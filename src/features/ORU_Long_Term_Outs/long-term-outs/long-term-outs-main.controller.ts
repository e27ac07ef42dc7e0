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
const ALL = 0

/** The items that have long been out of supply. The first ones show at once, and the others are fetched meanwhile. */
export function LongTermOutsMainController(screen: Screen<'longTermOutsMain'>) {
  const { deptNbr = 'all', numOuts = '' } = screen.params
  const allDepts = deptNbr === 'all'
  const deptList = allDepts ? [] : deptNbr.split(',')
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
    whenAnswered: () => void (parseInt(numOuts) > PAGE && all.ask()),
    whyFailed: 'errItemDetails',
    whenFailed(failure) {
      if (wasCancelled(failure)) return
      if (failedWith(failure, 404)) return void leaveEmpty('noDCOutsForDeptText')
      void screens.back()
      $kvToastr.error(text('errItemDetails'), 2000)
    },
  })
  void first.ask()

  const items = computed(() => [...(first.answer ?? []), ...(all.answer ?? []).slice(PAGE, shown.value)])

  return {
    first,
    /** Those after the first ones. */
    all,
    items,
    open: ({ upc }: LongTermOutItem) => void $stateLoader.go('item-lookup', { upc: upc.trim() }),
    /** What has not arrived yet follows as soon as it does. */
    showMore: () => void (items.value.length >= shown.value && (shown.value += PAGE)),
  }
}
