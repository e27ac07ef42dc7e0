import { wasCancelled, type ServiceError } from '@/back-end/service-error'
import { explained } from '@/core/overlays/reason'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { succeeds, UNCLEAR_MS, type Words } from '@/kit/changes'
import { tellAndLeave } from '@/kit/telling'

/**
 * Handles the failure of data that a screen needs: the screen closes, even if the associate cancelled the request.
 */
export const leaveWithout =
  (screen: Screen, ...keys: TextKey[]) =>
  (failure: unknown) =>
    void (wasCancelled(failure)
      ? screens.back()
      : tellAndLeave(screen, keys.map((key) => text(key)).join('')))

/** The meaning of the code "-1" depends on the operation. An empty reply has the same code, but as a number. */
export const saysMinusOne = (failure: unknown) => (failure as ServiceError | undefined)?.errorCode === '-1'

/** The outcome of one change among several. */
interface Outcome {
  isDone: boolean
  /** Whether the back end may have recorded the change, because its reply was lost. */
  isUnclear?: boolean
  /** The failure, if the back end refused the change. */
  refusal?: unknown
  said?: string
  /** How long the message stays, in milliseconds. */
  ms?: number
}

/**
 * Waits for a change, and returns its outcome with the message for `tellAll`. Pass `false` if the back end already
 * has the change.
 */
export async function outcomeOf(
  words: Words,
  change: (() => Promise<unknown>) | false,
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

/** Shows the messages of several outcomes as one, because each toast replaces the one before. */
export function tellAll(...outcomes: Pick<Outcome, 'isUnclear' | 'refusal' | 'said' | 'ms'>[]) {
  const lines = new Map(outcomes.flatMap(({ said, ms = 5000 }) => (said ? [[said, ms]] : [])))
  if (!lines.size) return
  const said = [...lines.keys()].join('\n')
  const duration = [...lines.values()].reduce((sum, ms) => sum + ms)
  if (outcomes.some(({ isUnclear }) => isUnclear)) $kvToastr.warning(said, UNCLEAR_MS)
  else if (outcomes.some(({ refusal }) => refusal)) $kvToastr.error(said, duration)
  else $kvToastr.success(said, duration)
}
