import { scanner } from '../device/scanner'
import { $kvServiceManager, type AbortHandle } from '../requests-under-way'
import { whetherLeft } from '../screens/history'
import { text } from '../text'
import { closeWaits, openDialogs, openLayer, waits, type Layer, type OpenLayer } from './layers'
import Waiting from './waiting.vue'

const loading = () => text('loading')
const onCancel = () => cancelPendingServiceCalls(true)
const withCancel = { title: loading, onCancel }

/** For each wait that can be cancelled, the changes that were under way before it and are none of its business. */
const others = new Map<OpenLayer, readonly AbortHandle[]>()

/** The work under way, and whether it changes something. Reads are listed because they may be steps of a change. */
const underWay = new Map<Promise<unknown>, boolean>()

/** The wait of `show`. */
let shared: { wait: OpenLayer; isHandedOn: () => boolean } | undefined

export interface WaitOptions {
  canCancel?: boolean
  /** Something is being changed: no key leads away meanwhile. */
  isChange?: boolean
  holdsScans?: boolean
  /** What is under way, where that is more than loading. */
  title?: () => string
}

/** Covers the screen while the app waits for the back end. */
export const $oruLoading = {
  /**
   * Covers the screen until this call has settled, or until the screen is left. Scans are refused, unless they may
   * go on. What must not be abandoned is waited for without "Cancel".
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

  /** For a change during which the associate goes on working. As with `during`, nobody else is signed in before its end. */
  async quietly<T>(change: Promise<T>): Promise<T> {
    underWay.set(change, true)
    try {
      return await change
    } finally {
      underWay.delete(change)
    }
  },

  isChanging: () => [...underWay.values()].includes(true),

  /** Waits until the changes under way have ended, with all the steps that follow at once. */
  async whenChanged() {
    if (!$oruLoading.isChanging()) return
    // The message whose button leads here closes first.
    await Promise.resolve()
    // A wait that is there already can be cancelled as usual, and a question has to be answered before the change ends.
    const needsWait = !waits.length && !openDialogs().length
    const wait = needsWait ? openWait({ title: loading }, { stays: true, isChange: true }) : undefined
    while (underWay.size) {
      await Promise.allSettled(underWay.keys())
      await new Promise((resolve) => setTimeout(resolve))
    }
    wait?.close()
  },

  /** Gives up whatever is still under way. */
  abandon() {
    cancelPendingServiceCalls(true)
    underWay.clear()
  },

  /**
   * For a wait that one screen hands on to the next, which ends it by `hide` or with the first call that it waits
   * for itself. Everything else is waited for by `during`, and the way to a screen shows its wait by itself.
   */
  show() {
    scanner.block('loading')
    $oruLoading.showOverlay()
  },

  hide() {
    scanner.unblock('loading')
    $oruLoading.hideOverlay()
  },

  /** As `show`, for what must not be abandoned. Scans go on. No screen uses it. */
  showNoCancel() {
    share({ title: () => 'Loading' })
  },

  /** As `show`, but scans go on. */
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
 * Abandons the back-end calls in flight. Each then fails as cancelled, and its screen ends its wait. A change that was
 * under way before the associate had to wait runs to its end: a label still prints, a former screen's entry is kept.
 */
export function cancelPendingServiceCalls(hideLoading: boolean) {
  const [first = [], ...more] = others.values()
  $kvServiceManager.cancelAllRequests(first.filter((change) => more.every((them) => them.includes(change))))
  if (hideLoading !== true) return
  const isShared = !!shared
  closeWaits()
  $oruLoading.hide()
  // Until the screen calls `hide`, or takes scans again.
  if (isShared) scanner.disable()
}
