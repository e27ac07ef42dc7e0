import { shallowRef } from 'vue'
import type { Screen } from '@/core/screens/screen'
import { useAnswer, type WhenFailed } from '@/kit/ask-back-end'
import { useBinActions } from '@/shared/bins/bin-actions'
import { useBinSearch } from '@/shared/bins/bin-search'
import type { ListedBin } from '@/shared/bins/bin-selection'

interface BinsToWork {
  title: string
  appSection: string
  /** Found just before. Later visits ask which of them are left. */
  known?: readonly ListedBin[]
  ask: () => Promise<readonly ListedBin[]>
  whenDone: () => void
  /** For a failure that leads back. */
  whenFailed?: WhenFailed
}

/** Bins that wait for somebody. The scan of a label opens one; on the way back, those that were worked are gone. */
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
