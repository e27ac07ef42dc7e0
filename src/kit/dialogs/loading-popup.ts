import type { Content, Markup } from '@/core/markup'
import { text } from '@/core/text'
import { closePopup, showPopup, type TapHandler } from './popup'

interface LoadingPopupOptions {
  msg?: Content
  btnText?: string | Markup
  onTap?: TapHandler
}

/** A message to show while the app waits, with one button that stops waiting. */
export const $kvLoadingPopup = {
  show: ({ msg = '', btnText, onTap }: LoadingPopupOptions) =>
    showPopup({
      holdsScans: true,
      contents: [msg],
      buttons: [{ text: btnText || text('okText'), type: 'bad', onTap }],
    }),
  close: closePopup,
}
