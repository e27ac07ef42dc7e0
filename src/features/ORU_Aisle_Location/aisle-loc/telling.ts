import { wasCancelled, wasUnanswered, type ServiceError } from '@/back-end/service-error'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import type { WhenFailed } from '@/kit/ask-back-end'
import { tellAndLeave } from '@/kit/telling'

/** For a change. Given up or without a clear answer, it may have been made all the same: time to ask for the list anew. */
export const unconfirmedOr =
  (whenRefused: WhenFailed, whenUnconfirmed?: () => void) => (failure: unknown) => {
    if (wasCancelled(failure)) {
      $kvToastr.success(text('locationNotConfirmed'), 5000)
      return whenUnconfirmed?.()
    }
    const said = typeof whenRefused === 'string' ? whenRefused : whenRefused(failure)
    // What is said in a popup is read first.
    if (wasUnanswered(failure)) void Promise.resolve(said).then(whenUnconfirmed)
    return said
  }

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
  failure?: unknown
  said?: string
}

/** Waits for a change, if there is one to make. What there is to say of it joins what is said of the others. */
export async function outcomeOf(
  change: Promise<unknown> | false,
  failed: string | ((failure: unknown) => string),
  done?: string,
): Promise<Outcome> {
  if (!change) return { isDone: true }
  try {
    await change
    return { isDone: true, said: done }
  } catch (failure) {
    const said = typeof failed === 'string' ? failed : failed(failure)
    return { isDone: false, failure, said: wasCancelled(failure) ? text('locationNotConfirmed') : said }
  }
}

/** In one message, because each would cover the one before. */
export function tellAll(...said: (string | undefined)[]) {
  const lines = [...new Set(said.filter(Boolean))]
  if (lines.length) $kvToastr.success(lines.join('\n'), 5000 * lines.length)
}
