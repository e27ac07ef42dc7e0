import type { Content, Markup } from '@/core/markup'
import { explained } from '@/core/overlays/reason'
import { text } from '@/core/text'
import { closePopup, showPopup, type TapHandler } from './popup'

interface BasicPopupOptions {
  title?: string | Markup
  msg?: Content
  btnText?: string | Markup
  type?: string
  onTap?: TapHandler
  /** It stays open when the associate leaves the screen. */
  stays?: boolean
}

/** A message with one button. Without a title, its heading says that it is an error. */
export const $kvBasicPopup = {
  show: ({ title, msg = '', btnText, type, onTap, stays }: BasicPopupOptions) =>
    showPopup({
      holdsScans: true,
      stays,
      title: title || text('errText'),
      contents: [title ? msg : explained(msg)],
      buttons: [{ text: btnText || text('okText'), type, onTap }],
    }),
  close: closePopup,
}
