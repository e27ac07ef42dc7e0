import type { ProductOffering } from '@/back-end/adapters/product-offering'
import { $audio } from '@/core/device/audio'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { oneAtATime } from '@/kit/one-at-a-time'
import { refusedEntry, tellRefusedEntry } from '@/kit/quantity/refused-entry'
import type { Count } from './count'
import { isOpenedByCounts } from './count-opener'
import { isDone, isEntered } from './count-rules'
import { useCount, type CountScreen, type Loading } from './load-count'
import { countScanned, isSameCode } from './scan-while-counting'

interface Work extends Pick<Loading, 'startsWith'> {
  /**
   * Submits the count, because the next item was scanned. `now` is what the store has of this one. Resolves to false if
   * the associate must do something first.
   */
  submit: (now?: Promise<ProductOffering>) => Promise<boolean>
  /** Whether leaving the screen would lose the count, or submit it. */
  isUnfinished: (count: Count) => boolean
  /** Asks about a count that was not submitted. Resolves to true if the associate may leave. */
  mayLeave: (count: Count) => Promise<boolean>
  stepsBack?: () => number
}

/**
 * What the screens that count an item have in common. They run one action at a time and close once the store has
 * recorded the count. Leaving with an unsent count asks for a decision.
 */
export function useCountScreen(screen: CountScreen, work: Work) {
  const { count, code, load, locate, goOnWith, ...loading } = useCount(screen, work)
  let report: (() => void) | undefined

  /** The associate may return to the same count, for example after capping its bins. */
  screen.onEntered(() => (isUnfinished() ? locate() : load()))

  const act = oneAtATime(async (run: () => Promise<unknown>) => {
    if (tellRefusedEntry(screen)) return
    // The next screen may take long to open. Until then, another tap must not submit the same count again.
    if (!count.value || !isDone(count.value)) await run()
    if (screen.inFront && count.value && isDone(count.value)) leave()
    else tell()
  })

  /** The scans that have not been counted yet. More may arrive while the former item's count is submitted. */
  const scans: string[] = []

  screen.on('scanned', async (scanned) => {
    // If another screen opened the count, a scan doesn't count a unit. The error sound says so.
    if (!isOpenedByCounts() || !scanned) return $audio.error()
    if (scans.push(scanned) > 1) return
    await act(async () => {
      while (scans.length && (await countNext(scans[0]!))) scans.shift()
    })
    if (scans.splice(0).length) $audio.error()
  })

  async function countNext(scanned: string): Promise<boolean> {
    if (loading.item.isAsking) {
      await loading.loaded()
      if (!count.value) return false
    }
    const counted = count.value
    if (counted || !isSameCode(scanned, code()))
      return countScanned(scanned, counted, {
        readAgain: () => (counted && isEntered(counted) ? loading.readAgain() : undefined),
        save,
        goOnWith: takeNext,
      })
    // If the lookup was cancelled, scanning the item again repeats it.
    goOnWith(scanned)
    return true
  }

  /** An item without a quantity is not submitted. */
  async function save(now?: Promise<ProductOffering>) {
    const counted = count.value!
    if (isEntered(counted)) return (await work.submit(now)) || isDone(counted)
    tellUncounted()
    return true
  }

  /** If the associate has scanned the item, they may have meant to count it. */
  function tellUncounted() {
    const { isScanned, info } = count.value ?? {}
    if (isScanned) $kvToastr.warning(`${text('notCountedText')} – ${info!.description}`, 5000)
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

  screen.onLeft(() => {
    tell()
    tellUncounted()
  })

  /** Shows the outcome of a submitted count, and shows it only once. */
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
    /** Runs `what` when the next screen or the next item is there, so that it receives the message. */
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
