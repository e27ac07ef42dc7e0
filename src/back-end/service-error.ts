/** What a failed back-end call rejects with; a reply that could not be read, with a text. */
export interface ServiceError {
  /** As the reply has it; of a REST service, the HTTP status. */
  errorCode?: string | number
  errorDesc?: string
  errorSuccess?: string
  startTime?: number
  endTime?: number
  /** Of a call to the store's server or the gateway that ended without success: -1 when no answer came. */
  status?: number
  aborted?: boolean
  /** It never left the device, which may have had no connection. */
  unsent?: true | 'offline'
}

/** The associate gave up, or a newer lookup took over: there is nothing to report. */
export const wasCancelled = (failure: unknown) => !!(failure as ServiceError | undefined)?.aborted

export const wasOffline = (failure: unknown) => (failure as ServiceError | undefined)?.unsent === 'offline'

/** Codes come as numbers and as texts. */
export const failedWith = (failure: unknown, code: number) =>
  Number((failure as ServiceError | undefined)?.errorCode) === code

/** Some operations report an empty list as a failure, by a code of its own. */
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

/** The back end said no, or was never asked. */
export function wasRefused(failure: unknown) {
  const { errorCode, errorSuccess, status, unsent } = Object(failure) as ServiceError
  if (unsent) return true
  // Its codes may be negative or no numbers. These are the app's own, for what could not be read, and those of a
  // gateway which could not read its answer, or has waited for it in vain.
  return errorSuccess !== undefined || ![undefined, -1, '-2', 502, 504].includes(errorCode ?? status)
}

/** For a question on which a change rests: without its answer, the change is not sent and has plainly failed. */
export const askedBefore = <T>(question: Promise<T>): Promise<T> =>
  question.catch((failure: ServiceError) => {
    throw { unsent: true, ...failure }
  })

/** The back end named an error of its own: there is no such thing, say. A bad status alone says nothing of that. */
export function hasNamedError(failure: unknown) {
  const { errorCode, unsent } = Object(failure) as ServiceError
  return wasRefused(failure) && !unsent && errorCode !== undefined
}

/** REST services answer with nothing when there is nothing to tell. No answer at all has the same code. */
export const wasEmpty = (failure: unknown) =>
  (failure as ServiceError | undefined)?.errorDesc === 'An error occurred; the response was empty.'

/** For services that answer with nothing at all when there is nothing to list. */
export async function unlessEmpty<T>(answer: Promise<T>, nothing: T): Promise<T> {
  try {
    return await answer
  } catch (failure) {
    if (wasEmpty(failure)) return nothing
    throw failure
  }
}
