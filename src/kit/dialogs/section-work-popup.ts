import type { Content, Markup } from '@/core/markup'
import { text } from '@/core/text'
import { closePopup, showPopup, type PopupButton, type TapHandler } from './popup'

interface SectionWorkPopupOptions {
  title?: string | Markup
  msg1?: Content
  /** The second part, which may be a picture. */
  msg2?: Content
  /** These buttons replace the usual single button. */
  buttons?: PopupButton[]
  onTap?: TapHandler
  /** Refuses scans until the notice has closed. */
  holdsScans?: boolean
}

/** A notice in two parts. Scans still reach the screen unless `holdsScans` is set. */
export const $kvSectionWorkPopup = {
  show: ({ title, msg1 = '', msg2 = '', buttons, onTap, holdsScans }: SectionWorkPopupOptions) =>
    showPopup({
      title: title || text('errText'),
      contents: [msg1, msg2],
      holdsScans,
      buttons: buttons ?? [{ text: text('gotItText').toUpperCase(), onTap }],
    }),
  close: closePopup,
}
