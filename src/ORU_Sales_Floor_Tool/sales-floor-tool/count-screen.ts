import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { screens } from '@/ORU_Mobile/core/screens/screens'
import type { Count } from './count'
import { countScanned } from './count-by-scan'
import { isOpenedByCounts } from './count-opener'
import { isOver } from './count-rules'
import { loadLocations, useCount } from './load-count'

interface Work {
  begin: () => void
  /** Hands the count in. False: the associate has to see to it first. */
  submit: () => Promise<boolean>
  /** Decides about a count that was not handed in. */
  mayLeave: (count: Count) => Promise<boolean>
  goOnWith: (scanned: string) => Promise<void>
  stepsBack?: () => number
}

/**
 * What screens that count an item have in common: they do one thing at a time, are left once the store has answered,
 * and hold whoever wants to leave with a count that was neither handed in nor given up.
 */
export function useCountScreen(screen: Screen, work: Work) {
  const { count, hasFailed, load } = useCount(screen, leave)
  /** Leads to the bins that are to be capped, and back to the same count. */
  let isCapping = false
  let isBusy = false
  let report: (() => void) | undefined

  screen.onEntered(() => {
    if (isCapping && count.value) void loadLocations(count.value)
    else work.begin()
    isCapping = false
  })

  async function act(run: () => Promise<unknown>) {
    if (isBusy || !count.value) return
    await exclusively(run)
    if (!screen.inFront) tell()
    else if (count.value && isOver(count.value)) leave()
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
    if (!isOpenedByCounts() || !scanned) return
    void act(() => countScanned(scanned, count.value!, { save, goOnWith }))
  })

  /** What was not counted at all is left as it is. */
  async function save() {
    const counted = count.value!
    return counted.salesFloorQty === undefined || ((await work.submit()) && !counted.isRefused)
  }

  function goOnWith(scanned: string) {
    tell()
    return work.goOnWith(scanned)
  }

  screen.onBeforeLeave(async ({ state }) => {
    const counted = count.value
    isCapping = state === 'binListSearch'
    if (isCapping || !counted || isOver(counted)) return true
    if (isBusy) return false
    const isSettled = await exclusively(() => work.mayLeave(counted))
    // Of a refusal the screen that asked for the count is to know first.
    return counted.isRefused ? screens.behind! : isSettled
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
    count,
    hasFailed,
    load,
    act,
    leave,
    /** Runs when the next screen, or the next item, is there to hear it. */
    tellLater: (what: () => void) => void (report = what),
  }
}
