import { failedWith, wasCancelled, wasOffline, type ServiceError } from '@/back-end/service-error'
import { $oruLoading } from '@/core/overlays/loading'
import { explained } from '@/core/overlays/reason'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { report, type WhenFailed } from '@/kit/ask-back-end'
import { succeeds, UNCLEAR_MS, type Words } from '@/kit/changes'
import { tellNews } from '@/kit/still-true'
import { tellAndLeave } from '@/kit/telling'
import { $commonAisleServices } from '@/shared/aisles/common-aisle-services'
import type { Place } from './aisle-location'

/**
 * Handles the failure of data that a screen needs: the screen closes, even if the associate cancelled the request.
 */
export const leaveWithout =
  (screen: Screen, ...keys: TextKey[]) =>
  (failure: unknown) =>
    void (wasCancelled(failure)
      ? screens.back()
      : tellAndLeave(screen, keys.map((key) => text(key)).join('')))

/**
 * Reports why a request about a place has failed. If a colleague has deleted the place, the associate reads that, and
 * `whenDeleted` is called.
 */
export const unlessDeleted =
  (place: Place, whenFailed: WhenFailed, whenDeleted = () => {}) =>
  async (failure: unknown) => {
    if (!(await isDeleted(place, failure))) return report(failure, whenFailed)
    void tellNews(text('placeGone', { '^^^': place.name }))
    whenDeleted()
  }

/** Whether the request has failed because the place no longer exists. */
async function isDeleted({ id }: Place, failure: unknown): Promise<boolean> {
  if (wasCancelled(failure) || wasOffline(failure)) return false
  const isGone = $commonAisleServices.findPlace(id).then((found) => !found)
  return $oruLoading.during(isGone).catch((reason) => failedWith(reason, 100))
}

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

/** If the back end has refused a change because a colleague has deleted the place, the message says so. */
export async function explainedAt(place: Place, outcome: Outcome): Promise<Outcome> {
  const isGone = !!outcome.refusal && (await isDeleted(place, outcome.refusal))
  return isGone ? { ...outcome, said: text('placeGone', { '^^^': place.name }) } : outcome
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
