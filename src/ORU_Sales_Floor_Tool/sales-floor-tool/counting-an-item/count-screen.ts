import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import { text } from '@/ORU_Mobile/core/text'
import { $audio } from '@/ORU_Mobile/services/audio.service'
import { $oruLoading } from '@/ORU_Mobile/services/custom-loading.service'
import type { ProductOffering } from '@/ORU_SOAPClient/adapters/product-offering'
import { $kvToastr } from '@/ORU_Widgets_Components/components/toastr'
import type { Count } from './count'
import { isOpenedByCounts } from './count-opener'
import { isSent } from './count-rules'
import { useCount } from './load-count'
import { countScanned } from './scan-while-counting'

interface Work {
  begin: () => void
  /** Hands the count in. False: the associate has to see to it first. */
  submit: () => Promise<boolean>
  /** Decides about a count that was not handed in. */
  mayLeave: (count: Count) => Promise<boolean>
  /** The next item was scanned, and is there already. */
  goOnWith: (next: ProductOffering, scanned: string) => void
  stepsBack?: () => number
}

/**
 * What screens that count an item have in common: they do one thing at a time, are left once the store has the count,
 * and hold whoever wants to leave with a count that was neither handed in nor given up.
 */
export function useCountScreen(screen: Screen, work: Work) {
  const { count, locate, ...loading } = useCount(screen, leave)
  /** Leads to the bins that are to be capped, and back to the same count. */
  let isCapping = false
  let isBusy = false
  let report: (() => void) | undefined

  screen.onEntered(() => {
    if (isCapping && count.value) locate()
    else work.begin()
    isCapping = false
  })

  async function act(run: () => Promise<unknown>) {
    if (isBusy || !count.value) return
    // The next screen may be long in coming: meanwhile the same count is not handed in again.
    if (!isSent(count.value)) await exclusively(run)
    if (screen.inFront && count.value && isSent(count.value)) leave()
    else tell()
  }

  async function exclusively<T>(run: () => Promise<T>) {
    isBusy = true
    try {
      return await run()
    } finally {
      isBusy = false
    }
  }

  screen.on('scanned', (scanned) => {
    // Elsewhere another scan is not another unit, which the associate should hear.
    if (!isOpenedByCounts() || !scanned) return $audio.error()
    // What is being typed belongs to this item, not to the next one.
    ;(document.activeElement as HTMLElement | null)?.blur()
    void act(() => countScanned(scanned, count.value!, { save, goOnWith }))
  })

  /** What was not counted at all is left as it is. A single scan may have been meant as a count. */
  async function save() {
    const { salesFloorQty = '', isScanned, info } = count.value!
    if (salesFloorQty !== '') return work.submit()
    if (isScanned) $kvToastr.success(`${text('notCountedText')} – ${info.description}`, 5000)
    return true
  }

  function goOnWith(next: ProductOffering, scanned: string) {
    tell()
    work.goOnWith(next, scanned)
  }

  screen.onBeforeLeave(({ state }) => {
    const counted = count.value
    isCapping = state === 'binListSearch'
    if (!counted) $oruLoading.hide()
    if (isCapping || !counted || isSent(counted)) return true
    return !isBusy && exclusively(() => work.mayLeave(counted))
  })

  screen.onLeft(tell)

  /** What was handed in is always told, and once. */
  function tell() {
    report?.()
    report = undefined
  }

  function leave() {
    void screens.back(work.stepsBack?.())
  }

  return {
    ...loading,
    count,
    act,
    leave,
    /** Runs when the next screen, or the next item, is there to hear it. */
    tellLater(what: () => void) {
      report = what
      if (!screen.inFront) tell()
    },
  }
}
