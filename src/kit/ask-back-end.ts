import { getCurrentScope, onScopeDispose, shallowReactive } from 'vue'
import type { WrapperOptions } from '@/back-end/operation'
import { LoggingServices, type Operation } from '@/back-end/operations/logging'
import { wasCancelled, wasOffline, type ServiceError } from '@/back-end/service-error'
import { appScope } from '@/core/app-scope'
import { $oruLoading, type WaitOptions } from '@/core/overlays/loading'
import { explainedBy } from '@/core/overlays/reason'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { user } from '@/core/user'

/**
 * The text to show after a failure, unless the associate cancelled. A function is called for every failure, cancelled
 * ones too, and may return such a text.
 */
export type WhenFailed = TextKey | ((failure: unknown) => TextKey | object | void)

/** Runs an operation for the signed-in user, and records it in the usage log with the fields of the request. */
export const logged = <Options extends WrapperOptions, Result>(
  appSection: string,
  operation: Operation<Options, Result>,
  fields: Omit<Options, 'user'>,
): Promise<Result> => loggedTogether(appSection, fields)(operation, fields)

/** Runs an operation for the signed-in user, without a record in the usage log. */
export const unlogged = <Options extends WrapperOptions, Result>(
  operation: Operation<Options, Result>,
  fields: Omit<Options, 'user'>,
): Promise<Result> => operation({ user: user.getUser(), ...fields } as Options)

/** Returns a function that runs operations and records them as one entry of the usage log, with the last error code. */
export function loggedTogether(appSection: string, told: object) {
  const session = LoggingServices.StartSession()
  // The log sends this record after the calls have settled, so an error code can still be added.
  const record: Record<string, unknown> = { appSection, version: appScope.appVersion, ...told }
  LoggingServices.LogEvent(record, session)
  return async <Options extends WrapperOptions, Result>(
    operation: Operation<Options, Result>,
    fields: Omit<Options, 'user'>,
  ): Promise<Result> => {
    try {
      return await session.callService(operation, { user: user.getUser(), ...fields } as Options)
    } catch (failure) {
      const { errorCode, status } = Object(failure) as ServiceError
      record.errorCode = errorCode ?? status
      throw failure
    }
  }
}

/** Records something in the usage log that was no request to the back end. */
export const note = (appSection: string, told: object) =>
  LoggingServices.LogEvent({ appSection, version: appScope.appVersion, ...told })

/** Covers the screen until a call has settled. Resolves to undefined if the call failed, and tells the associate. */
export async function answerTo<T>(
  call: Promise<T>,
  whenFailed: WhenFailed,
  wait?: WaitOptions,
): Promise<T | undefined> {
  const isLeft = screens.whetherLeft()
  try {
    return await $oruLoading.during(call, wait)
  } catch (failure) {
    // Leaving a screen cancels its reads. That is no failure to report on the next screen.
    if (wasCancelled(failure) && isLeft()) return
    report(failure, whenFailed)
  }
}

export interface Question<About extends unknown[], T> {
  ask: (...about: About) => Promise<T>
  whenAnswered?: (answer: T) => void
  /** The text that `Failed` shows if there is no answer. */
  whyFailed?: TextKey | ((failure: unknown) => TextKey | undefined)
  /** For a failure that needs more than the text of `whyFailed`, such as a popup. */
  whenFailed?: WhenFailed
  /** Does not cover the screen, so that the associate can go on meanwhile. */
  isQuiet?: boolean
  /** False: the screen itself makes scans wait for the answer. */
  holdsScans?: boolean
  /** The text to show while the associate waits, in place of "Loading". */
  waitsFor?: () => string
}

export interface Answer<About extends unknown[], T> {
  /** The answer of the back end. It stays while the same question is asked again. */
  answer?: T
  isAsking: boolean
  /** The newest question has failed. The page should show `Failed`, which offers another try. */
  hasFailed: boolean
  /** Why it failed. Undefined if the associate cancelled, unless an old answer is still shown. */
  whyFailed?: string
  /** Resolves to undefined if this failed, if a newer question was asked, or if the associate has left the screen. */
  ask: (...about: About) => Promise<T | undefined>
  askAgain: () => void
}

/**
 * Asks the back end for what a screen shows. Only the answer to the newest question counts. If the associate leaves the
 * screen before the answer has come, the question is asked again when they come back.
 */
export function useAnswer<About extends unknown[], T>(
  screen: Screen,
  { ask, whenAnswered, whyFailed, whenFailed, isQuiet, holdsScans, waitsFor }: Question<About, T>,
): Answer<About, T> {
  let newest: { about: About } | undefined
  let isOwed = false

  const shown: Answer<About, T> = shallowReactive({
    answer: undefined,
    isAsking: false,
    hasFailed: false,

    async ask(...about: About) {
      const question = { about }
      const isOver = () => newest !== question || !screen.inFront
      if (!isSame(newest?.about, about)) shown.answer = undefined
      newest = question
      isOwed = false
      shown.isAsking = true
      shown.hasFailed = false
      try {
        // A screen is not in front yet while its controller runs. By the next microtask it is.
        if (!screen.inFront) await Promise.resolve()
        if (isOver()) return
        const call = ask(...about)
        const answer = await (isQuiet ? call : $oruLoading.during(call, { holdsScans, title: waitsFor }))
        if (isOver()) return
        shown.answer = answer
      } catch (failure) {
        if (isOver()) return
        shown.hasFailed = true
        const why = typeof whyFailed === 'function' ? whyFailed(failure) : whyFailed
        const isGivenUp = wasCancelled(failure) && !shown.answer
        shown.whyFailed = isGivenUp
          ? undefined
          : text(wasOffline(failure) ? 'noConnection' : (why ?? 'errLoading'))
        if (whenFailed) report(failure, whenFailed)
        return
      } finally {
        if (newest === question) {
          shown.isAsking = false
          isOwed = !screen.inFront
        }
      }
      whenAnswered?.(shown.answer!)
      return shown.answer
    },

    askAgain: () => void (newest && shown.ask(...newest.about)),
  })

  screen.onLeft(() => {
    if (!shown.isAsking) return
    newest = { ...newest! }
    shown.isAsking = false
    isOwed = true
  })
  // Waits a moment, because a screen may ask on every visit by itself. Then there is nothing left to repeat.
  screen.onEntered(() => void Promise.resolve().then(() => isOwed && shown.askAgain()))
  // If a component of the page asks, that ends with the component, which may be removed before its screen ends.
  function end() {
    newest = undefined
    isOwed = false
    Object.assign(shown, { answer: undefined, isAsking: false })
  }
  if (getCurrentScope()) onScopeDispose(end)
  else screen.onDestroyed(end)
  return shown
}

/** Tells the associate about a failure, unless they have cancelled. */
export function report(failure: unknown, whenFailed: WhenFailed) {
  const tell = () => {
    const key = typeof whenFailed === 'function' ? whenFailed(failure) : whenFailed
    if (typeof key === 'string' && !wasCancelled(failure)) $kvToastr.error(text(key), 5000)
  }
  if (wasOffline(failure)) explainedBy(text('noConnection'), tell)
  else tell()
}

const isSame = (one: readonly unknown[] | undefined, other: readonly unknown[]) =>
  one?.length === other.length && one.every((value, index) => value === other[index])
