let reason: string | undefined

/**
 * While this runs, every message about a failure gives this reason in place of its own. So a cause that all screens
 * share, such as a missing connection, is told alike on all of them.
 */
export function explainedBy<T>(why: string, run: () => T): T {
  reason = why
  try {
    return run()
  } finally {
    reason = undefined
  }
}

/** The text of a message about a failure. */
export const explained = <T>(own: T): T | string => reason ?? own
