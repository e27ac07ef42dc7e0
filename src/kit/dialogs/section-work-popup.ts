import type { Content, Markup } from '@/core/markup'
import { text } from '@/core/text'
import { closePopup, showPopup, type PopupButton, type TapHandler } from './popup'

interface SectionWorkPopupOptions {
  title?: string | Markup
  msg1?: Content
  /** May be a picture. */
  msg2?: Content
  /** Take the place of the one button. */
  buttons?: PopupButton[]
  onTap?: TapHandler
  /** Scans are refused until the notice has closed. */
  holdsScans?: boolean
}

/** A notice in two parts. Scans go on, unless the caller holds them. */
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
