import { explained } from '@/core/overlays/reason'
import { text } from '@/core/text'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { showPopup } from '@/kit/dialogs/popup'

interface VeskPopUpOptions {
  title?: string
  /** A line feed begins a new line. */
  subTitle?: string
  okText?: string
}

/** What the markdown screens say and ask. */
export const veskPopUp = {
  /** Settles when it has closed, in whatever way. */
  async showAlert({ title, subTitle = '', okText = text('okText') }: VeskPopUpOptions): Promise<void> {
    await showPopup({ holdsScans: true, title, contents: [explained(subTitle)], buttons: [{ text: okText }] })
  },

  /** Tells whether the associate agreed. */
  showConfirmPopup: async ({ title, subTitle, okText }: VeskPopUpOptions) =>
    (await $kvAdvPopup.show({ title, msg: subTitle, rightText: okText, rightTap: () => true })) === true,
}
