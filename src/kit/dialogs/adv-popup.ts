import type { Content, Markup } from '@/core/markup'
import { text } from '@/core/text'
import { closePopup, showPopup, type TapHandler } from './popup'

export interface AdvPopupOptions {
  title?: Content
  msg?: Content
  leftText?: string | Markup
  rightText?: string | Markup
  leftTap?: TapHandler
  rightTap?: TapHandler
  /** Style classes of the right button. Use "bad" if it removes or ends something. */
  rightType?: string
}

/** A question with two buttons. The left one is safe, the right one does something. */
export const $kvAdvPopup = {
  show: ({ title, msg = '', ...buttons }: AdvPopupOptions) =>
    showPopup({
      holdsScans: true,
      title: title || text('msgText'),
      contents: [msg],
      buttons: leftAndRight(buttons),
    }),
  close: closePopup,
}

/** Asks a question with "Yes" and "No". Resolves to undefined if the associate closes it without an answer. */
export const askYesOrNo = (title: Content, msg: Content) =>
  $kvAdvPopup.show({
    title,
    msg,
    leftText: text('noText'),
    leftTap: () => false,
    rightText: text('yesText'),
    rightTap: () => true,
  }) as Promise<boolean | undefined>

export const leftAndRight = ({
  leftText,
  leftTap,
  rightText,
  rightTap,
  rightType,
}: Omit<AdvPopupOptions, 'title' | 'msg'>) => [
  { text: leftText || text('cancel'), onTap: leftTap },
  { text: rightText || text('okText'), onTap: rightTap, type: rightType },
]
