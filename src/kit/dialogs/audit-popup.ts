import { leftAndRight, type AdvPopupOptions } from './adv-popup'
import { closePopup, showPopup } from './popup'

interface AuditPopupOptions extends AdvPopupOptions {
  leftButtonType?: string
  rightButtonType?: string
}

/** A question with two buttons. The caller sets their style classes. No screen uses it. */
export const $kvAuditPopup = {
  show({ title, msg = '', leftButtonType, rightButtonType, ...buttons }: AuditPopupOptions) {
    const [left, right] = leftAndRight(buttons)
    return showPopup({
      holdsScans: true,
      title,
      contents: [msg],
      buttons: [
        { ...left!, type: leftButtonType },
        { ...right!, type: rightButtonType },
      ],
    })
  },
  close: closePopup,
}
