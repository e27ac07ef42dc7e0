import { shallowRef } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { useAnswer, type WhenFailed } from '@/kit/ask-back-end'
import { useBinActions } from '@/shared/bins/bin-actions'
import { useBinSearch } from '@/shared/bins/bin-search'
import type { ListedBin } from '@/shared/bins/bin-selection'

interface BinsToWork {
  title: string
  appSection: string
  /** Bins that the previous screen has loaded. They are loaded again only when the associate comes back. */
  known?: readonly ListedBin[]
  ask: () => Promise<readonly ListedBin[]>
  whenDone: () => void
  /** Called instead of the usual failure message, for example to leave the screen. */
  whenFailed?: WhenFailed
}

/**
 * A list of bins to work. Scanning a label opens its bin. Coming back reloads the list, without the finished bins.
 */
export function useBinsToWork(screen: Screen, wanted: BinsToWork) {
  const { title, appSection, known, whenDone } = wanted
  const totalBinList = shallowRef<readonly ListedBin[]>(known ?? [])
  const search = useBinSearch(screen, title)
  screen.header(() => ({ title, actions: [search] }))

  const bins = useAnswer(screen, {
    ...wanted,
    whyFailed: 'errBinList',
    whenAnswered(found) {
      totalBinList.value = found
      if (!found.length) whenDone()
    },
  })

  if (!known) void bins.ask()

  return {
    bins,
    totalBinList,
    actions: useBinActions(screen, appSection, totalBinList),
  }
}
