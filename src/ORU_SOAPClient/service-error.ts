/** What a failed back-end call rejects with; a reply that could not be read, with a text. */
export interface ServiceError {
  errorCode?: string | number
  errorDesc?: string
  aborted?: boolean
}

/** The associate gave up, or a newer lookup took over: there is nothing to report. */
export const wasCancelled = (failure: unknown) => !!(failure as ServiceError | undefined)?.aborted

/** Codes come as numbers and as texts. */
export const failedWith = (failure: unknown, code: number) =>
  Number((failure as ServiceError | undefined)?.errorCode) === code
