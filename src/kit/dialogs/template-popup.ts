import type { LiveContent } from '@/core/markup'
import { text } from '@/core/text'
import { leftAndRight, type AdvPopupOptions } from './adv-popup'
import { showPopup } from './popup'

interface TemplatePopupOptions extends Omit<AdvPopupOptions, 'msg'> {
  /** The form or page: a component and its data. */
  content: LiveContent
  cssClass?: string
  /** One button instead of two: the right one. */
  onlyOne?: boolean
  /** Scans are refused while it is open. */
  holdsScans?: boolean
}

/** A form or a page in a popup. Scans go on, unless it holds them. */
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
