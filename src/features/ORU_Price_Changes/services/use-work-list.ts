import { wasCancelled } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { text, type TextKey } from '@/core/text'
import { useAnswer, type Answer, type Question } from '@/kit/ask-back-end'

/** A list that is often reloaded. If that fails, the earlier list stays and a message says so. */
export function useWorkList<T>(screen: Screen, whyFailed: TextKey, question: Question<[], T>): Answer<[], T> {
  const work: Answer<[], T> = useAnswer(screen, {
    ...question,
    whyFailed,
    whenFailed(failure) {
      if (work.answer && !wasCancelled(failure)) $kvToastr.notReloaded(text(whyFailed), 4000)
    },
  })
  return work
}
