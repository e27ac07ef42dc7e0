import { $audio } from '@/core/device/audio'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { tellAndLeave } from '@/kit/telling'
import type { CounterErrors } from '../../../services/progress.operations'

/** A screen about somebody who counts for the service, and what the back end knows of them. */
export function useCounter<T>(screen: Screen, { counterId }: CounterErrors, ask: () => Promise<T>) {
  screen.header(() => ({ title: String(counterId) }))
  const known = useAnswer(screen, {
    ask,
    whenFailed() {
      $audio.error()
      void tellAndLeave(screen, text('counterSummaryFailed'))
    },
  })
  screen.onEntered(() => void known.ask())
  return known
}
