import type { ProductOffering } from '@/back-end/adapters/product-offering'
import { $audio } from '@/core/device/audio'
import { quantityOf } from '@/core/formats/quantity'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { refusedEntry, tellRefusedEntry } from '@/kit/quantity/refused-entry'
import type { Count } from './count'
import { isOpenedByCounts } from './count-opener'
import { isDone, isTouched } from './count-rules'
import { useCount, type CountScreen, type Loading } from './load-count'
import { countScanned, isSameCode } from './scan-while-counting'

interface Work extends Pick<Loading, 'startsWith'> {
  /** Hands the count in. False: the associate has to see to it first. */
  submit: () => Promise<boolean>
  /** Whether leaving would lose it, or hands it in. */
  isUnfinished: (count: Count) => boolean
  /** Decides about a count that was not handed in. */
  mayLeave: (count: Count) => Promise<boolean>
  stepsBack?: () => number
}

/**
 * What screens that count an item have in common: they do one thing at a time, are left once the store has the count,
 * and hold whoever wants to leave with a count that was neither handed in nor given up.
 */
export function useCountScreen(screen: CountScreen, work: Work) {
  const { count, code, load, locate, goOnWith, ...loading } = useCount(screen, work)
  let isBusy = false
  let report: (() => void) | undefined

  /** From the bins that were to be capped, say, the way leads back to the same count. */
  screen.onEntered(() => (isUnfinished() ? locate() : load()))

  async function act(run: () => Promise<unknown>) {
    if (isBusy || tellRefusedEntry(screen)) return
    // The next screen may be long in coming: meanwhile the same count is not handed in again.
    if (!count.value || !isDone(count.value)) await exclusively(run)
    if (screen.inFront && count.value && isDone(count.value)) leave()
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
    // Its lookup may have been given up.
    if (!count.value && isSameCode(scanned, code())) goOnWith(scanned)
    else void act(() => countScanned(scanned, count.value, { save, goOnWith: takeNext }))
  })

  /** What was not counted at all is left as it is. A single scan may have been meant as a count. */
  async function save() {
    const { salesFloorQty, isScanned, info } = count.value!
    const isEntered = quantityOf(salesFloorQty) !== undefined || isTouched(count.value!)
    if (isEntered) return work.submit()
    if (isScanned) $kvToastr.warning(`${text('notCountedText')} – ${info.description}`, 5000)
    return true
  }

  function takeNext(scanned: string, offering: ProductOffering) {
    tell()
    goOnWith(scanned, offering)
  }

  const isUnfinished = () =>
    !!count.value && (!!refusedEntry(screen) || (!isDone(count.value) && work.isUnfinished(count.value)))
  screen.unfinished({
    isThere: isUnfinished,
    async ask() {
      const isOver = await work.mayLeave(count.value!)
      if (!isOver) tell()
      return isOver
    },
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
    code,
    locate,
    act,
    leave,
    /** Runs when the next screen, or the next item, is there to hear it. */
    tellLater(what: () => void) {
      const former = report
      report = () => {
        former?.()
        what()
      }
      if (!screen.inFront) tell()
    },
  }
}
