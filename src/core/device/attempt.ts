/**
 * Runs a call to the device: to the host container, the native container, a plugin or the web view. What the device
 * lacks, refuses or throws is logged, and the app goes on without an answer. Only a missing associate stops the start.
 */
export function attempt<T>(what: string, call: () => T): T | undefined {
  const log = (error: unknown) => console.warn(`the device can't do this: ${what}`, error)
  try {
    const answer = call()
    if (isPromise(answer)) answer.then(undefined, log)
    return answer
  } catch (error) {
    log(error)
  }
}

const LONGEST_WAIT_MS = 3000

/** Asks the device a question that it answers by calling one of two functions. Failure and silence mean no. */
export const isTrue = (what: string, ask: (yes: () => void, no: () => void) => void) =>
  new Promise<boolean>((resolve) => {
    const no = () => resolve(false)
    setTimeout(no, LONGEST_WAIT_MS)
    const isAsked = attempt(what, () => {
      ask(() => resolve(true), no)
      return true
    })
    if (!isAsked) no()
  })

const isPromise = (answer: unknown): answer is PromiseLike<unknown> =>
  typeof (answer as PromiseLike<unknown> | undefined)?.then === 'function'
