/**
 * A failed back-end call rejects with this record. If the reply could not be read, it rejects with a text instead.
 */
export interface ServiceError {
  /** The code in the reply, or the HTTP status of a REST service. */
  errorCode?: string | number
  errorDesc?: string
  errorSuccess?: string
  /** Set if the back end answered, and said no. */
  isRefusal?: true
  startTime?: number
  endTime?: number
  /** The HTTP status of a failed call to the store's server or the gateway. -1 if no answer came. */
  status?: number
  aborted?: boolean
  /** Set if the request never left the device. "offline" means that the device had no connection. */
  unsent?: true | 'offline'
}

/** True if the associate cancelled, or a newer lookup replaced the request. There is nothing to report then. */
export const wasCancelled = (failure: unknown) => !!(failure as ServiceError | undefined)?.aborted

export const wasOffline = (failure: unknown) => (failure as ServiceError | undefined)?.unsent === 'offline'

/** Compares the error code, which may be a number or a text. */
export const failedWith = (failure: unknown, code: number) =>
  Number((failure as ServiceError | undefined)?.errorCode) === code

/** Turns a failure with this code into an empty list. Some operations report an empty list that way. */
export async function orNone<T>(list: Promise<T[]>, code: number): Promise<T[]> {
  try {
    return await list
  } catch (failure) {
    if (failedWith(failure, code)) return []
    throw failure
  }
}

export const hasStatus = (failure: unknown, status: number) =>
  (failure as ServiceError | undefined)?.status === status

/** True if the change was surely not made: the back end refused the request, or never got it. */
export function wasRefused(failure: unknown) {
  const { errorCode, status = errorCode, unsent, isRefusal } = Object(failure) as ServiceError
  // After these codes, the outcome is unknown: the app sets -1 and "-2" for a missing or unreadable reply, and the
  // gateway sends 502 and 504 if the server didn't answer. The back end's own codes may be the same.
  return !!unsent || !!isRefusal || ![undefined, -1, '-2', 502, 504].includes(status)
}

/**
 * For a read that a change needs first. If the read fails, the change is never sent, so the failure is marked as
 * unsent.
 */
export const askedBefore = <T>(question: Promise<T>): Promise<T> =>
  question.catch((failure: ServiceError) => {
    throw { unsent: true, ...failure }
  })

/**
 * True if the back end named an error of its own, such as an unknown item. Neither a bad HTTP status counts, nor a fault
 * without a code, which may come from any trouble in the server.
 */
export function hasNamedError(failure: unknown) {
  const { errorCode, errorSuccess, unsent } = Object(failure) as ServiceError
  const isNamed = errorSuccess !== undefined || ![undefined, -1].includes(errorCode as number)
  return wasRefused(failure) && !unsent && isNamed
}

/**
 * True if a REST service sent an empty reply, which means that it found nothing. A missing reply has the same error
 * code, so this compares the description.
 */
const wasEmpty = (failure: unknown) =>
  (failure as ServiceError | undefined)?.errorDesc === 'An error occurred; the response was empty.'

/** Returns `nothing` if the service sent an empty reply. */
export async function unlessEmpty<T>(answer: Promise<T>, nothing: T): Promise<T> {
  try {
    return await answer
  } catch (failure) {
    if (wasEmpty(failure)) return nothing
    throw failure
  }
}
