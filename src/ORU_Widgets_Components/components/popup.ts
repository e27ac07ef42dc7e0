import Dialog from '@/ORU_Mobile/core/overlays/dialog.vue'
import { layers, openLayer } from '@/ORU_Mobile/core/overlays/layers'
import { waiting } from '@/ORU_Mobile/core/overlays/waiting'
import type { Content, Markup } from '@/ORU_Mobile/core/markup'
import { scanner } from './peripheral/scanner'

export type TapHandler = (event: Event) => unknown

export interface PopupButton {
  text: string | Markup
  /** Style classes: "bad" for what ends something. */
  type?: string
  /** Runs before the popup closes, and keeps it open by `event.preventDefault()`. */
  onTap?: TapHandler
}

export interface PopupOptions {
  title?: Content
  contents: Content[]
  cssClass?: string
  buttons: PopupButton[]
}

/**
 * Settles when the popup has closed, with what the tapped button's handler returned.
 * The platform's back button closes a popup too: what was held for it is released here, not only in its buttons.
 */
export type PopupHandle = Promise<unknown> & { close: () => void }

/** Shows a popup that leaves the scanner alone. */
export function showPopup(
  options: PopupOptions,
  onPlatformBack = (popup: PopupHandle) => popup.close(),
): PopupHandle {
  let settle: (result?: unknown) => void
  const close = (result?: unknown) => {
    remove()
    settle(result)
  }
  const popup = Object.assign(new Promise<unknown>((resolve) => (settle = resolve)), { close: () => close() })

  const buttons = options.buttons.map(({ onTap, ...look }) => ({
    ...look,
    onTap(event: Event) {
      let result: unknown
      try {
        result = onTap?.(event)
      } finally {
        if (!event.defaultPrevented) close(result)
      }
    },
  }))
  const remove = openLayer({
    component: Dialog,
    props: { ...options, buttons, onClose: popup.close },
    onPlatformBack: () => onPlatformBack(popup),
  })
  return popup
}

/** Shows a popup that refuses scans until a button is tapped or `closeBlockingPopup` is called. */
export function showBlockingPopup(options: PopupOptions): PopupHandle {
  scanner.block('popup')
  const buttons = options.buttons.map((button) => ({
    ...button,
    onTap(event: Event) {
      scanner.unblock('popup')
      return button.onTap?.(event)
    },
  }))
  return showPopup({ ...options, buttons }, closeBlockingPopup)
}

export function closeBlockingPopup(popup: PopupHandle) {
  scanner.unblock('popup')
  popup.close()
}

/**
 * The platform's back button. False when no popup took it: the key then goes its ordinary way,
 * which also closes a modal or a menu.
 */
export function closeTopPopup(): boolean {
  if (waiting.value) return true
  const top = layers[layers.length - 1]
  top?.onPlatformBack?.()
  return !!top?.onPlatformBack
}
