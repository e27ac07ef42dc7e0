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
  /** How long it is to be read. */
  ms?: number
}

/**
 * Waits for a change, unless the back end has it already. What there is to say of it joins what is said of the others.
 */
export async function outcomeOf(
  words: Words,
  change: Promise<unknown> | false,
  refused: string | ((refusal: unknown) => string),
  done?: string,
  ms?: number,
): Promise<Outcome> {
  const success = { isDone: true, said: done, ms }
  if (!change) return success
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
  return outcome.isDone ? success : outcome
}

/** In one message, because each would cover the one before. */
export function tellAll(...outcomes: Pick<Outcome, 'isUnclear' | 'refusal' | 'said' | 'ms'>[]) {
  const lines = new Map(outcomes.flatMap(({ said, ms = 5000 }) => (said ? [[said, ms]] : [])))
  if (!lines.size) return
  const said = [...lines.keys()].join('\n')
  const duration = [...lines.values()].reduce((sum, ms) => sum + ms)
  if (outcomes.some(({ isUnclear }) => isUnclear)) $kvToastr.warning(said, UNCLEAR_MS)
  else if (outcomes.some(({ refusal }) => refusal)) $kvToastr.error(said, duration)
  else $kvToastr.success(said, duration)
}
