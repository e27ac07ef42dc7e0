import { shallowRef } from 'vue'
import { useAnswer, type WhenFailed } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { useBinActions } from '@/ORU_Widgets_Components/components/bins/bin-actions'
import { useBinSearch } from '@/ORU_Widgets_Components/components/bins/bin-search.service'
import type { ListedBin } from '@/ORU_Widgets_Components/widgets/bin-list/bin-selection'

interface BinsToWork {
  title: string
  appSection: string
  /** Found just before. Later visits ask which of them are left. */
  known?: readonly ListedBin[]
  ask: () => Promise<readonly ListedBin[]>
  whenDone: () => void
  whenFailed: WhenFailed
}

/** Bins that wait for somebody. The scan of a label opens one; on the way back, those that were worked are gone. */
export function useBinsToWork(screen: Screen, wanted: BinsToWork) {
  const { title, appSection, known, whenDone } = wanted
  const totalBinList = shallowRef<readonly ListedBin[]>(known ?? [])
  const search = useBinSearch(screen, title)
  screen.header(() => ({ title, actions: [search] }))

  const bins = useAnswer(screen, {
    ...wanted,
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
