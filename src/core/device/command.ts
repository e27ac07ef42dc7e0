import { native } from './native'

export type Success<T> = (result: T) => void
export type Failure = (reason: unknown) => void

/**
 * Runs one native action. `given` holds the arguments of the caller: either a success callback, an error callback and
 * the arguments of the action, or at most one argument of the action and no callbacks.
 */
export function command<T>(
  service: string,
  action: string,
  given: readonly unknown[],
  argsAlone: (own: unknown) => unknown[] = (own) => (own === undefined ? [] : [own]),
): Promise<T> {
  const hasCallbacks = typeof given[0] === 'function'
  const [success, error] = (hasCallbacks ? given : []) as [((...results: T[]) => void)?, Failure?]
  const args = hasCallbacks ? given.slice(2) : argsAlone(given[0])

  const outcome = new Promise<T>((resolve, reject) => {
    const onSuccess = (...results: T[]) => {
      success?.(...results)
      resolve(results[0]!)
    }
    const onFailure = (reason: unknown) => {
      error?.(reason)
      reject(reason)
    }
    native()!.exec(onSuccess, onFailure, service, action, args)
  })
  // A caller with an error callback may ignore the promise. Its rejection must not be reported as unhandled.
  if (error) outcome.catch(() => {})
  return outcome
}
