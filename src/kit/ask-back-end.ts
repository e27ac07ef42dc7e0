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

/** The key of what is said, unless the associate gave up. A function hears of every failure, and may answer a key. */
export type WhenFailed = TextKey | ((failure: unknown) => TextKey | object | void)

/** Runs an operation for the signed-in user, and tells the usage log of it with the request's fields. */
export const logged = <Options extends WrapperOptions, Result>(
  appSection: string,
  operation: Operation<Options, Result>,
  fields: Omit<Options, 'user'>,
): Promise<Result> => loggedTogether(appSection, fields)(operation, fields)

/** Runs an operation for the signed-in user, of which the usage log is told nothing. */
export const unlogged = <Options extends WrapperOptions, Result>(
  operation: Operation<Options, Result>,
  fields: Omit<Options, 'user'>,
): Promise<Result> => operation({ user: user.getUser(), ...fields } as Options)

/** For operations that follow each other: the usage log tells of them together, and with which code one failed. */
export function loggedTogether(appSection: string, told: object) {
  const session = LoggingServices.StartSession()
  // It goes out once the calls have settled.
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

/** Tells the usage log of what was no question to the back end. */
export const note = (appSection: string, told: object) =>
  LoggingServices.LogEvent({ appSection, version: appScope.appVersion, ...told })

/** Waits for what a scan or a tap asks for. Answers nothing when that failed. */
export async function answerTo<T>(
  call: Promise<T>,
  whenFailed: WhenFailed,
  wait?: WaitOptions,
): Promise<T | undefined> {
  const isLeft = screens.whetherLeft()
  try {
    return await $oruLoading.during(call, wait)
  } catch (failure) {
    // What was read for a screen ends with it, and the next one has nothing to do with that.
    if (wasCancelled(failure) && isLeft()) return
    report(failure, whenFailed)
  }
}

export interface Question<About extends unknown[], T> {
  ask: (...about: About) => Promise<T>
  whenAnswered?: (answer: T) => void
  /** What stands in place of the answer when there is none: `Failed` shows it. */
  whyFailed?: TextKey | ((failure: unknown) => TextKey | undefined)
  /** For a failure that calls for more than words in place of the answer. */
  whenFailed?: WhenFailed
  /** The associate can go on meanwhile. */
  isQuiet?: boolean
  /** What the associate waits for. */
  waitsFor?: () => string
}

export interface Answer<About extends unknown[], T> {
  /** What the back end said. It stays while the same is asked anew. */
  answer?: T
  isAsking: boolean
  /** There is no answer to the newest question: the page offers "Try again". */
  hasFailed: boolean
  /** Nothing when the associate gave up, unless an old answer still stands there. */
  whyFailed?: string
  /** Answers nothing when that failed, or when a newer question or another screen has taken over. */
  ask: (...about: About) => Promise<T | undefined>
  askAgain: () => void
}

/**
 * What a screen shows of the back end. The newest question wins. One that had no answer when its screen was left
 * is put again when the screen comes back.
 */
export function useAnswer<About extends unknown[], T>(
  screen: Screen,
  { ask, whenAnswered, whyFailed, whenFailed, isQuiet, waitsFor }: Question<About, T>,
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
        // While its controller runs, a screen is not in front yet.
        if (!screen.inFront) await Promise.resolve()
        if (isOver()) return
        const call = ask(...about)
        const answer = await (isQuiet ? call : $oruLoading.during(call, { title: waitsFor }))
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
  // By then, a screen that asks anew on every visit has done so.
  screen.onEntered(() => void Promise.resolve().then(() => isOwed && shown.askAgain()))
  // A component may end before its screen.
  function end() {
    newest = undefined
    isOwed = false
    Object.assign(shown, { answer: undefined, isAsking: false })
  }
  if (getCurrentScope()) onScopeDispose(end)
  else screen.onDestroyed(end)
  return shown
}

/** Says what was said to go with a failure, unless the associate gave up. */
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
