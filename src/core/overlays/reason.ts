let reason: string | undefined

/**
 * While `run` is running, every message about a failure shows `why` in place of its own text. So all screens use the
 * same words for the same cause, such as a missing connection.
 */
export function explainedBy<T>(why: string, run: () => T): T {
  reason = why
  try {
    return run()
  } finally {
    reason = undefined
  }
}

/** The text for a message about a failure: the reason that `explainedBy` gives, or else the message's own text. */
export const explained = <T>(own: T): T | string => reason ?? own
