import { $audio } from '@/core/device/audio'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { useAnswer } from '@/kit/ask-back-end'
import { tellAndLeave } from '@/kit/telling'
import type { CounterErrors } from '../../../services/progress.operations'

/** The header and the back-end data of a screen about one of the service's counters. */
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
