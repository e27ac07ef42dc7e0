/** What a request is for: it reads data for a screen, changes something, or reads what a change needs. */
export type Purpose = 'screen' | 'change' | 'step'

/** Ends one request, before or after it was sent. */
export class AbortHandle {
  /** True if the request was cancelled, false if it has timed out. */
  aborted = false
  released = false
  isUnderWay = false
  private readonly listeners: (() => void)[] = []

  /** The purpose decides what happens when the screen is left: its reads are cancelled, all else goes on. */
  constructor(readonly purpose?: Purpose) {}

  release() {
    if (this.released) return
    this.released = true
    for (const listener of this.listeners) listener()
  }

  onRelease(listener: () => void) {
    if (this.released) listener()
    else this.listeners.push(listener)
  }
}

let handles: readonly AbortHandle[] = []

/** The back-end requests in flight. */
export const $kvServiceManager = {
  /** While this is true, every new request is cancelled at once. */
  isClosed: false,

  add(handle: AbortHandle) {
    handles = [...handles, handle]
    if ($kvServiceManager.isClosed) cancel([handle])
    // Set in the next microtask. The wait for this request opens before that, and must not take it for an older change.
    void Promise.resolve().then(() => (handle.isUnderWay = true))
  },

  remove(handle: AbortHandle) {
    handles = handles.filter((other) => other !== handle)
  },

  /** For the associate's "Cancel". `others` are changes that were under way before and have to go on. */
  cancelAllRequests(others: readonly AbortHandle[] = []) {
    cancel(handles.filter((handle) => !others.includes(handle)))
  },

  /**
   * Cancels what is being read for screens, when a screen is left or another item is looked up. Changes go on.
   * Returns whether there was something to cancel.
   */
  cancelReads(until = handles): boolean {
    const reads = until.filter(({ purpose }) => purpose === 'screen')
    cancel(reads)
    return reads.length > 0
  },

  /** Ends all reads for screens and all changes as if the connection had been lost. */
  loseAnswers() {
    for (const handle of handles) if (handle.purpose) handle.release()
  },

  /** Lets the associate cancel a wait for something other than a request, such as an answer of the device. */
  async orCancelled<T>(wait: Promise<T>): Promise<T> {
    const handle = new AbortHandle()
    const cancelled = new Promise<never>((_, reject) => handle.onRelease(() => reject({ aborted: true })))
    $kvServiceManager.add(handle)
    try {
      return await Promise.race([wait, cancelled])
    } finally {
      $kvServiceManager.remove(handle)
    }
  },

  /** The requests that are in flight now. Hand them to `cancelReads` later to spare newer ones. */
  soFar: () => handles,

  /** The changes in flight and their steps, without those that were started just now. */
  changesUnderWay: () =>
    handles.filter(({ purpose, isUnderWay }) => !!purpose && purpose !== 'screen' && isUnderWay),
}

/**
 * Wait for this before you repeat a cancelled request. While the device is handed over to the next associate, every new
 * request is cancelled at once. Without a pause, the repetition would never end and freeze the app.
 */
export const beforeAnotherTry = () => new Promise<void>((resolve) => setTimeout(resolve))

function cancel(requests: readonly AbortHandle[]) {
  for (const handle of [...requests].reverse()) {
    handle.aborted = true
    handle.release()
  }
}
