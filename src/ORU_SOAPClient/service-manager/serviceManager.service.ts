/** Ends one request, before or after it was sent. */
export class AbortHandle {
  /** The associate cancelled the call. A time-out leaves this unset. */
  aborted = false
  released = false
  private readonly listeners: (() => void)[] = []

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

const handles: AbortHandle[] = []

/** The back-end requests in flight. */
export const $kvServiceManager = {
  add(handle: AbortHandle) {
    handles.push(handle)
  },

  remove(handle: AbortHandle) {
    const index = handles.indexOf(handle)
    if (index >= 0) handles.splice(index, 1)
  },

  cancelAllRequests() {
    for (const handle of [...handles].reverse()) {
      handle.aborted = true
      handle.release()
    }
  },
}
