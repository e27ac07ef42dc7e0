import type { Content, Markup } from '@/core/markup'
import { openLayer, type Layer } from '@/core/overlays/layers'
import Dialog from './dialog.vue'

export type TapHandler = (event: Event) => unknown

export interface PopupButton {
  text: string | Markup
  /** Style classes. Use "bad" for a button that removes or ends something. */
  type?: string
  /** Disables the button while it returns true, for example because an entry is missing. */
  isDisabled?: () => boolean
  /** Runs before the popup closes. It can call `event.preventDefault()` to keep the popup open. */
  onTap?: TapHandler
}

/** Takes the options of a layer, too. Unlike other layers, a popup does not hold scans unless `holdsScans` is set. */
interface PopupOptions extends Omit<Layer, 'component' | 'props'> {
  title?: Content
  contents: Content[]
  cssClass?: string
  buttons: PopupButton[]
  onTapCard?: () => void
}

/**
 * Settles when the popup has closed, with the return value of the tapped button's handler. The value is undefined if
 * the associate went back or left the screen.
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

/** Closes a popup. No screen uses it, because each popup has a `close` of its own. */
export const closePopup = (popup: PopupHandle) => popup.close()
