import { computed, ref } from 'vue'
import { failedWith, wasCancelled } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { logged, useAnswer } from '@/kit/ask-back-end'
import { inPopup } from '@/kit/telling'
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
    whenFailed: inPopup('errorFetchingRemainingRecords'),
    isQuiet: true,
  })
  const first = useAnswer(screen, {
    ask: () => ask(PAGE),
    whenAnswered: () => void (parseInt(numOuts) > PAGE && all.ask()),
    whenFailed(failure) {
      if (wasCancelled(failure)) return
      void screens.back()
      $kvToastr.success(text(failedWith(failure, 404) ? 'noDCOutsForDeptText' : 'errItemDetails'), 2000)
    },
  })
  void first.ask()

  const items = computed(() => [...(first.answer ?? []), ...(all.answer ?? []).slice(PAGE, shown.value)])

  return {
    first,
    /** Those after the first ones. */
    all,
    items,
    /** What has not arrived yet follows as soon as it does. */
    showMore: () => void (items.value.length >= shown.value && (shown.value += PAGE)),
  }
}
