import { scanner } from '../device/scanner'
import { $kvServiceManager, type AbortHandle } from '../requests-under-way'
import { whetherLeft } from '../screens/history'
import { text } from '../text'
import { closeWaits, openDialogs, openLayer, waits, type Layer, type OpenLayer } from './layers'
import Waiting from './waiting.vue'

const loading = () => text('loading')
const onCancel = () => cancelPendingServiceCalls(true)
const withCancel = { title: loading, onCancel }

/** For each wait with a "Cancel" button, the changes that were under way before it. "Cancel" does not stop them. */
const others = new Map<OpenLayer, readonly AbortHandle[]>()

/** The work under way, and whether it changes something. Reads are listed, too, as they may be steps of a change. */
const underWay = new Map<Promise<unknown>, boolean>()

/** The wait that `show` has opened. */
let shared: { wait: OpenLayer; isHandedOn: () => boolean } | undefined

export interface WaitOptions {
  canCancel?: boolean
  /** Something is being changed, so the back key does nothing meanwhile. */
  isChange?: boolean
  holdsScans?: boolean
  /** The text to show in place of "Loading". */
  title?: () => string
}

/** Covers the screen while the app waits for the back end. */
export const $oruLoading = {
  /**
   * Covers the screen until this call has settled, or until the screen is left. Scans are refused unless `holdsScans`
   * is false. For a call that must not be cancelled, set `canCancel` to false: then there is no "Cancel" button.
   */
  async during<T>(
    call: Promise<T>,
    { canCancel = true, isChange = !canCancel, holdsScans = true, title = loading }: WaitOptions = {},
  ): Promise<T> {
    underWay.set(call, isChange)
    const wait = openWait(canCancel ? { title, onCancel } : { title }, { holdsScans, isChange })
    try {
      return await call
    } finally {
      underWay.delete(call)
      wait.close()
      if (shared?.isHandedOn()) $oruLoading.hide()
    }
  },

  /** For a change that lets the associate go on working. The next associate is signed in only after it has ended. */
  async quietly<T>(change: Promise<T>): Promise<T> {
    underWay.set(change, true)
    try {
      return await change
    } finally {
      underWay.delete(change)
    }
  },

  isChanging: () => [...underWay.values()].includes(true),

  /** Waits until the changes under way have ended, with all steps that follow directly. */
  async whenChanged() {
    if (!$oruLoading.isChanging()) return
    // If the button of a dialog has led here, that dialog closes first.
    await Promise.resolve()
    // An open wait may have a "Cancel" button, and the change may depend on an open question. Neither must be covered.
    const needsWait = !waits.length && !openDialogs().length
    const wait = needsWait ? openWait({ title: loading }, { stays: true, isChange: true }) : undefined
    while (underWay.size) {
      await Promise.allSettled(underWay.keys())
      await new Promise((resolve) => setTimeout(resolve))
    }
    wait?.close()
  },

  /** Cancels everything that is still under way. */
  abandon() {
    cancelPendingServiceCalls(true)
    underWay.clear()
  },

  /**
   * Starts a wait that goes on when another screen opens. That screen ends it by `hide`, or with its first call of
   * `during`. In all other cases use `during`. Loading a screen needs no wait of yours, because the app shows one.
   */
  show() {
    scanner.block('loading')
    $oruLoading.showOverlay()
  },

  hide() {
    scanner.unblock('loading')
    $oruLoading.hideOverlay()
  },

  /** Like `show`, but without a "Cancel" button and without holding scans. No screen uses it. */
  showNoCancel() {
    share({ title: () => 'Loading' })
  },

  /** Like `show`, but without holding scans. */
  showOverlay() {
    share(withCancel)
  },

  hideOverlay() {
    shared?.wait.close()
    shared = undefined
  },
}

interface Shown {
  title: () => string
  onCancel?: () => void
}

function openWait(props: Shown, duties: Partial<Layer>): OpenLayer {
  const onClosed = () => void others.delete(wait)
  const wait = openLayer({ component: Waiting, props, isWait: true, onClosed, ...duties })
  if (props.onCancel) others.set(wait, $kvServiceManager.changesUnderWay())
  return wait
}

function share(props: Shown) {
  const former = shared
  shared = { wait: openWait(props, { stays: true, holdsScans: false }), isHandedOn: whetherLeft() }
  former?.wait.close()
}

/**
 * Cancels the requests in flight. Each call then fails as cancelled, and its screen ends its wait. A change that was
 * under way before the wait began goes on, such as a label that is being printed.
 */
export function cancelPendingServiceCalls(hideLoading: boolean) {
  const [first = [], ...more] = others.values()
  $kvServiceManager.cancelAllRequests(first.filter((change) => more.every((them) => them.includes(change))))
  if (hideLoading !== true) return
  const isShared = !!shared
  closeWaits()
  $oruLoading.hide()
  // Scans are refused until the screen calls `hide` or enables the scanner.
  if (isShared) scanner.disable()
}
