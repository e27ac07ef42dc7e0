import type { LiveContent } from '@/core/markup'
import { text } from '@/core/text'
import { leftAndRight, type AdvPopupOptions } from './adv-popup'
import { showPopup } from './popup'

interface TemplatePopupOptions extends Omit<AdvPopupOptions, 'msg'> {
  /** The component with the form or page, and its props. */
  content: LiveContent
  cssClass?: string
  /** Shows only the right button. */
  onlyOne?: boolean
  /** Refuses scans while the popup is open. */
  holdsScans?: boolean
}

/** A form or a page in a popup. Scans still reach the screen unless `holdsScans` is set. */
export const $kvTemplatePopup = {
  show: ({ title, content, cssClass, onlyOne, holdsScans, ...buttons }: TemplatePopupOptions) =>
    showPopup({
      title: title || text('msgText'),
      contents: [content],
      cssClass,
      holdsScans,
      buttons: leftAndRight(buttons).slice(onlyOne ? 1 : 0),
    }),
}
