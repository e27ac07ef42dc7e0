import type { Content, Markup } from '@/ORU_Mobile/core/markup'
import { text } from '@/ORU_Mobile/core/text'
import { showPopup, type PopupButton, type PopupHandle, type TapHandler } from '../popup'

export interface SectionWorkPopupOptions {
  title?: string | Markup
  msg1?: Content
  /** May be a picture. */
  msg2?: Content
  /** Take the place of the one button. */
  buttons?: PopupButton[]
  onTap?: TapHandler
}

/** A notice in two parts. Scans go on, unless the caller blocks them until the notice has closed. */
export const $kvSectionWorkPopup = {
  show: ({ title, msg1 = '', msg2 = '', buttons, onTap }: SectionWorkPopupOptions) =>
    showPopup({
      title: title || text('errText'),
      contents: [msg1, msg2],
      buttons: buttons ?? [{ text: text('gotItText').toUpperCase(), onTap }],
    }),
  close: (popup: PopupHandle) => popup.close(),
}
