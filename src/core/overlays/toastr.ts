import { shallowReactive } from 'vue'
import type { Markup } from '../markup'
import { explained } from './reason'

type Duration = number | string
type Position = 'toast-bottom-full-width' | 'toast-bottom-center'

interface ToastSettings {
  position: Position
  closeButton: boolean
  /** The label of the close button. Without it, the button shows a cross. */
  closeHtml?: string | Markup
  onCloseClick?: () => void
  timeOut: Duration
}

interface Toast extends ToastSettings {
  id: number
  kind: 'success' | 'error' | 'info' | 'warning'
  message: string | Markup
  isFading: boolean
  /** It is shown under the header, because at the bottom it would cover a button that may be tapped next. */
  isHigh?: boolean
}

const DEFAULT_MS = 5000
const LONG_MS = 300000
const FADE_OUT_MS = 1500
const AFTER_TOUCH_MS = 1000

/** The current toast, and those that are still fading out. */
export const toasts = shallowReactive<Toast[]>([])
let lastId = 0
let timer: number | undefined

/** Short messages at the bottom of the screen ("toasts"). They need no answer and block nothing. */
export const $kvToastr = {
  /** Says that something went well. */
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

  /** Says that something went wrong. */
  error(message: string | Markup, duration: Duration = DEFAULT_MS) {
    show('error', explained(message), {
      closeButton: false,
      position: 'toast-bottom-full-width',
      timeOut: duration,
    })
  },

  /** A tip. It closes when the associate leaves the screen. */
  info(message: string | Markup, duration: Duration = LONG_MS) {
    show('info', message, { closeButton: false, position: 'toast-bottom-center', timeOut: duration })
  },

  /** Says that the outcome of a change is unknown. `act` adds a button, such as "Try Again". */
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

  /** Adds a line to the current message. */
  add(line: string) {
    const last = toasts[toasts.length - 1]
    if (last && !last.isFading) last.message = `${last.message}\n${line}`
    else $kvToastr.success(line)
  },

  /**
   * Says that the data on the screen could not be read again. If the current message tells how a change ended, it stays
   * and only gets another line.
   */
  notReloaded(message: string, duration?: Duration) {
    const last = toasts[toasts.length - 1]
    const isOutcome = !!last && !last.isFading && ['success', 'warning'].includes(last.kind)
    if (!isOutcome) return $kvToastr.error(message, duration)
    const line = explained(message)
    if (!String(last.message).endsWith(line)) $kvToastr.add(line)
  },

  /** For a new try or the next scan: removes errors. Warnings stay, because the associate still has to read them. */
  forgetErrors() {
    for (const toast of toasts) if (toast.kind === 'error') fade(toast)
  },

  /** For the start of a change: removes the errors and warnings about former ones. */
  forgetFailures() {
    for (const toast of toasts) if (toast.kind === 'error' || toast.kind === 'warning') fade(toast)
  },

  /** Takes away tips, which are about one screen, and what is already fading. The next screen needs their place. */
  leaveScreen() {
    for (const toast of [...toasts]) if (toast.kind === 'info' || toast.isFading) drop(toast)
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

/** A toast stays while a finger or pointer is on it, and for a moment after that. */
export const holdToast = () => window.clearTimeout(timer)
export const releaseToast = (toast: Toast) => fadeAfter(toast, AFTER_TOUCH_MS)

/** Closes the toast, because it may cover what the associate needs next. If its button has a label, it stays. */
export function tapToast(toast: Toast) {
  if (!toast.closeHtml) fade(toast)
}

export function closeToast(toast: Toast) {
  toast.onCloseClick?.()
  fade(toast)
}

function show(kind: Toast['kind'], message: string | Markup, settings: ToastSettings) {
  // If the same message is still visible, the new one replaces it at once. Otherwise both would show for a moment.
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
  window.setTimeout(() => drop(toast), FADE_OUT_MS)
}

function drop(toast: Toast) {
  const index = toasts.indexOf(toast)
  if (index >= 0) toasts.splice(index, 1)
}
