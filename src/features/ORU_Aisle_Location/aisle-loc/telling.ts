import { wasCancelled, type ServiceError } from '@/back-end/service-error'
import { explained } from '@/core/overlays/reason'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { succeeds, UNCLEAR_MS, type Words } from '@/kit/changes'
import { tellAndLeave } from '@/kit/telling'

/** For what a screen cannot do without: it is left, even when the associate gave up. */
export const leaveWithout =
  (screen: Screen, ...keys: TextKey[]) =>
  (failure: unknown) =>
    void (wasCancelled(failure)
      ? screens.back()
      : tellAndLeave(screen, keys.map((key) => text(key)).join('')))

/** An answer of its own for each operation. An empty reply has the same code, but as a number. */
export const saysMinusOne = (failure: unknown) => (failure as ServiceError | undefined)?.errorCode === '-1'

/** What came of one change among others. */
interface Outcome {
  isDone: boolean
  /** Nobody knows yet. */
  isUnclear?: boolean
  /** Why the back end said no. */
  refusal?: unknown
  said?: string
}

/**
 * Waits for a change, unless the back end has it already. What there is to say of it joins what is said of the others.
 */
export async function outcomeOf(
  words: Words,
  change: Promise<unknown> | false,
  refused: string | ((refusal: unknown) => string),
  done?: string,
): Promise<Outcome> {
  if (!change) return { isDone: true, said: done }
  const outcome: Outcome = { isDone: false }
  outcome.isDone = await succeeds(
    words,
    change,
    (refusal) => {
      const said = explained(typeof refused === 'string' ? refused : refused(refusal))
      Object.assign(outcome, { refusal, said })
    },
    { tellUnclear: (said) => Object.assign(outcome, { isUnclear: true, said }) },
  )
  return outcome.isDone ? { isDone: true, said: done } : outcome
}

/** In one message, because each would cover the one before. */
export function tellAll(...outcomes: Pick<Outcome, 'isUnclear' | 'refusal' | 'said'>[]) {
  const lines = [...new Set(outcomes.map(({ said }) => said).filter(Boolean))]
  if (!lines.length) return
  const said = lines.join('\n')
  if (outcomes.some(({ isUnclear }) => isUnclear)) $kvToastr.warning(said, UNCLEAR_MS)
  else if (outcomes.some(({ refusal }) => refusal)) $kvToastr.error(said, 5000 * lines.length)
  else $kvToastr.success(said, 5000 * lines.length)
}
