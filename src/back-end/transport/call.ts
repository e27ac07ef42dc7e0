import { reactive } from 'vue'
import { broadcast } from '@/core/events'
import { $kvServiceManager, AbortHandle, type Purpose } from '@/core/requests-under-way'

/** How long a call waits for its reply, in milliseconds. */
export const MAX_WAIT = 20_000

/** The options that every transport takes. */
export interface CallOptions<T> {
  purpose?: Purpose
  adapterMethod?: AdapterMethod<T>
}

/** Runs a back-end call that can be cancelled. It ends after 20 s. */
export function inFlight<T>(
  url: string | undefined,
  { purpose }: CallOptions<T>,
  run: (handle: AbortHandle) => Promise<T>,
): Promise<T> {
  const registered = async (handle: AbortHandle) => {
    $kvServiceManager.add(handle)
    try {
      const answer = await run(handle)
      broadcast('backEndAnswered')
      return answer
    } finally {
      $kvServiceManager.remove(handle)
    }
  }
  return limited(url, registered, new AbortHandle(purpose))
}

/** Runs a request that ends after 20 s. The associate can only cancel it if `inFlight` has registered it. */
export async function limited<T>(
  url: string | undefined,
  run: (handle: AbortHandle) => Promise<T>,
  handle = new AbortHandle(),
): Promise<T> {
  const timer = setTimeout(() => {
    console.warn(`timed out on service call to ${url}`)
    handle.release()
  }, MAX_WAIT)
  try {
    return await run(handle)
  } finally {
    clearTimeout(timer)
  }
}

/** Resolves when the call ends. Race it against anything that the call awaits before it is sent. */
export const ended = (call: AbortHandle) =>
  new Promise<undefined>((resolve) => call.onRelease(() => resolve(undefined)))

/** The start and end of a call, in milliseconds since 1970. */
export interface CallTimes {
  startTime: number
  endTime: number
}

export type AdapterMethod<T> = (reply: any, times: CallTimes) => T

/**
 * Runs the adapter and makes its result reactive. All screens share this one record, so that a change shows
 * everywhere.
 */
export function adapted<T>(
  reply: unknown,
  adapterMethod: AdapterMethod<T> | undefined,
  times: CallTimes,
  failure = 'error running adapter',
): T {
  try {
    const result = adapterMethod ? adapterMethod(reply, times) : (reply as T)
    return typeof result === 'object' && result !== null ? (reactive(result) as T) : result
  } catch (error) {
    console.error(failure, error)
    throw failure
  }
}
