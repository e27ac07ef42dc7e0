import type { Content, Markup } from '@/core/markup'
import { openLayer, type Layer } from '@/core/overlays/layers'
import Dialog from './dialog.vue'

export type TapHandler = (event: Event) => unknown

export interface PopupButton {
  text: string | Markup
  /** Style classes: "bad" for what ends something. */
  type?: string
  /** While what it takes is missing. */
  isDisabled?: () => boolean
  /** Runs before the popup closes, and keeps it open by `event.preventDefault()`. */
  onTap?: TapHandler
}

/** With the duties of its layer: a popup goes with its screen, and lets scans through unless it says otherwise. */
interface PopupOptions extends Omit<Layer, 'component' | 'props'> {
  title?: Content
  contents: Content[]
  cssClass?: string
  buttons: PopupButton[]
  onTapCard?: () => void
}

/**
 * Settles when the popup has closed, with what the tapped button's handler returned: with nothing when the
 * associate went back, or left the screen.
 */
export type PopupHandle = Promise<unknown> & { close: () => void }

export function showPopup({
  title,
  contents,
  cssClass,
  buttons,
  onTapCard,
  holdsScans = false,
  ...duties
}: PopupOptions): PopupHandle {
  let answer: unknown
  let settle: (answer: unknown) => void
  const popup = new Promise<unknown>((resolve) => (settle = resolve))

  const press = (event: Event, onTap?: TapHandler) =>
    layer.answer(() => {
      const given = onTap?.(event)
      if (event.defaultPrevented) return false
      answer = given
      return true
    })
  const layer = openLayer({
    ...duties,
    holdsScans,
    actsAtFoot: true,
    component: Dialog,
    props: {
      title,
      contents,
      cssClass,
      buttons: buttons.map(({ onTap, ...look }) => ({
        ...look,
        onTap: (event: Event) => press(event, onTap),
      })),
      onTapCard,
      onClose: () => layer.close(),
    },
    onClosed() {
      duties.onClosed?.()
      settle(answer)
    },
  })
  return Object.assign(popup, { close: layer.close })
}

/** The `close` of every kind of popup. No screen uses it, as each popup has its own `close`. */
export const closePopup = (popup: PopupHandle) => popup.close()
