import { reactive } from 'vue'
import { $kvServiceManager, AbortHandle, type Purpose } from '@/core/requests-under-way'

const MAX_WAIT = 20000

/** What every transport is told of a call. */
export interface CallOptions<T> {
  purpose?: Purpose
  adapterMethod?: AdapterMethod<T>
}

/** The life of every back-end call: it can be cancelled, it ends after 20 s, and what may have arrived is never sent again. */
export function inFlight<T>(
  url: string | undefined,
  { purpose }: CallOptions<T>,
  run: (handle: AbortHandle) => Promise<T>,
): Promise<T> {
  const registered = async (handle: AbortHandle) => {
    $kvServiceManager.add(handle)
    try {
      return await run(handle)
    } finally {
      $kvServiceManager.remove(handle)
    }
  }
  return limited(url, registered, new AbortHandle(purpose))
}

/** Ends after 20 s, but cannot be cancelled. */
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

/** For what a call waits for before it is sent. */
export const ended = (call: AbortHandle) =>
  new Promise<undefined>((resolve) => call.onRelease(() => resolve(undefined)))

/** The times of a call, in milliseconds since 1970. */
export interface CallTimes {
  startTime: number
  endTime: number
}

export type AdapterMethod<T> = (reply: any, times: CallTimes) => T

/** From here on there is one record of the reply, which all who show it share. */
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
