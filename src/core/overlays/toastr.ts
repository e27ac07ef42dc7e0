import { shallowReactive } from 'vue'
import type { Markup } from '../markup'
import { explained } from './reason'

type Duration = number | string
type Position = 'toast-bottom-full-width' | 'toast-bottom-center'

interface ToastSettings {
  position: Position
  closeButton: boolean
  /** What stands on the close button in place of the cross. */
  closeHtml?: string | Markup
  onCloseClick?: () => void
  timeOut: Duration
}

interface Toast extends ToastSettings {
  id: number
  kind: 'success' | 'error' | 'info' | 'warning'
  message: string | Markup
  isFading: boolean
  /** It lies under the header, away from what is tapped next. */
  isHigh?: boolean
}

const DEFAULT_MS = 5000
const LONG_MS = 300000
const FADE_OUT_MS = 1500
const AFTER_TOUCH_MS = 1000

/** One current toast, and those that are still fading. */
export const toasts = shallowReactive<Toast[]>([])
let lastId = 0
let timer: number | undefined

/** Short messages at the bottom of the screen. They ask nothing and block nothing. */
export const $kvToastr = {
  /** It is done. */
  success(
    message: string | Markup,
    duration?: Duration,
    position?: Position | '' | null,
    overrides: Partial<ToastSettings> = {},
  ) {
    show('success', message, {
      closeButton: true,
      position: position || 'toast-bottom-full-width',
      timeOut: duration ?? DEFAULT_MS,
      ...overrides,
    })
  },

  /** It went wrong. */
  error(message: string | Markup, duration: Duration = DEFAULT_MS) {
    show('error', explained(message), {
      closeButton: false,
      position: 'toast-bottom-full-width',
      timeOut: duration,
    })
  },

  /** A tip, which goes with its screen. */
  info(message: string | Markup, duration: Duration = LONG_MS) {
    show('info', message, { closeButton: false, position: 'toast-bottom-center', timeOut: duration })
  },

  /** Nobody knows yet how it ended. What can be done about it may stand on a button. */
  warning(
    message: string | Markup,
    duration: Duration = LONG_MS,
    act?: { text: string; onTap: () => unknown },
  ) {
    show('warning', message, {
      closeButton: !!act,
      closeHtml: act?.text,
      onCloseClick: () => void act?.onTap(),
      position: 'toast-bottom-center',
      timeOut: duration,
    })
  },

  /** Adds a line to what was said last. */
  add(line: string) {
    const last = toasts[toasts.length - 1]
    if (last && !last.isFading) last.message = `${last.message}\n${line}`
    else $kvToastr.success(line)
  },

  /** What is shown could not be read again. How the last change ended stays: it may be unknown for that very reason. */
  notReloaded(message: string, duration?: Duration) {
    const last = toasts[toasts.length - 1]
    const isOutcome = !!last && !last.isFading && ['success', 'warning'].includes(last.kind)
    if (!isOutcome) return $kvToastr.error(message, duration)
    const line = explained(message)
    if (!String(last.message).endsWith(line)) $kvToastr.add(line)
  },

  /** The associate tries again, or goes on with the next scan. What nobody knows the end of stays to be read. */
  forgetErrors() {
    for (const toast of toasts) if (toast.kind === 'error') fade(toast)
  },

  /** A change starts: whatever went wrong before is over. */
  forgetFailures() {
    for (const toast of toasts) if (toast.kind === 'error' || toast.kind === 'warning') fade(toast)
  },

  /** Lets every toast fade. */
  clear() {
    toasts.forEach(fade)
  },

  /** Takes every toast away at once. */
  remove() {
    toasts.length = 0
  },
}

/** While a finger or pointer rests on the toast it stays, and a moment longer. */
export const holdToast = () => window.clearTimeout(timer)
export const releaseToast = (toast: Toast) => fadeAfter(toast, AFTER_TOUCH_MS)

/** It may lie over what is wanted next. One whose button has words of its own stays: that would be lost. */
export function tapToast(toast: Toast) {
  if (!toast.closeHtml) fade(toast)
}

export function closeToast(toast: Toast) {
  toast.onCloseClick?.()
  fade(toast)
}

function show(kind: Toast['kind'], message: string | Markup, settings: ToastSettings) {
  // The same words once more take the place of the former ones at once, instead of standing beside them.
  const same = toasts.findIndex((toast) => toast.message === message)
  if (same >= 0) toasts.splice(same, 1)
  $kvToastr.clear()
  const toast = shallowReactive({ ...settings, id: ++lastId, kind, message, isFading: false })
  toasts.push(toast)
  fadeAfter(toast, Number(settings.timeOut) || DEFAULT_MS)
}

function fadeAfter(toast: Toast, ms: number) {
  if (toast.isFading) return
  window.clearTimeout(timer)
  timer = window.setTimeout(() => fade(toast), ms)
}

function fade(toast: Toast) {
  if (toast.isFading) return
  toast.isFading = true
  window.setTimeout(() => {
    const index = toasts.indexOf(toast)
    if (index >= 0) toasts.splice(index, 1)
  }, FADE_OUT_MS)
}
