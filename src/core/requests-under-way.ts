/** What is neither read for a screen nor a change is read for the app itself. */
export type Purpose = 'screen' | 'change'

/** Ends one request, before or after it was sent. */
export class AbortHandle {
  /** The associate cancelled the call. A time-out leaves this unset. */
  aborted = false
  released = false
  isUnderWay = false
  private readonly listeners: (() => void)[] = []

  /** What is read for a screen ends with it. What changes something runs to its end. */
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
  /** Nothing more leaves the device: whatever is asked for is cancelled at once. */
  isClosed: false,

  add(handle: AbortHandle) {
    handles = [...handles, handle]
    if ($kvServiceManager.isClosed) cancel([handle])
    // Whoever waits for it begins to at once.
    void Promise.resolve().then(() => (handle.isUnderWay = true))
  },

  remove(handle: AbortHandle) {
    handles = handles.filter((other) => other !== handle)
  },

  /** The associate's own Cancel ends everything, but for changes that have nothing to do with it. */
  cancelAllRequests(others: readonly AbortHandle[] = []) {
    cancel(handles.filter((handle) => !others.includes(handle)))
  },

  /**
   * A lookup and a departure end what was being read for the screens, if anything was. What changes something goes on.
   */
  cancelReads(until = handles): boolean {
    const reads = until.filter(({ purpose }) => purpose === 'screen')
    cancel(reads)
    return reads.length > 0
  },

  /** Whoever waits for an answer of the back end goes on as if the connection had broken. */
  loseAnswers() {
    for (const handle of handles) if (handle.purpose) handle.release()
  },

  /** What is no request, such as the device's answer, can be given up like one. */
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

  /** What is in flight by now, for a later `cancelReads`. */
  soFar: () => handles,

  /** The changes that nobody begins to wait for now. */
  changesUnderWay: () => handles.filter(({ purpose, isUnderWay }) => purpose === 'change' && isUnderWay),
}

/**
 * Comes before another try of what was cancelled along with something else. A try at once could repeat without end and
 * freeze the app: while a device is handed over, every new request is cancelled.
 */
export const beforeAnotherTry = () => new Promise<void>((resolve) => setTimeout(resolve))

function cancel(requests: readonly AbortHandle[]) {
  for (const handle of [...requests].reverse()) {
    handle.aborted = true
    handle.release()
  }
}
