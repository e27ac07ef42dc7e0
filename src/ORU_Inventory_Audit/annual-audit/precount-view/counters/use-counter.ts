import { useAnswer } from '@/ORU_Mobile/core/ask-back-end'
import type { Screen } from '@/ORU_Mobile/core/screens/screen'
import { tellAndLeave } from '@/ORU_Mobile/core/telling'
import { text } from '@/ORU_Mobile/core/text'
import { $audio } from '@/ORU_Mobile/services/audio.service'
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
