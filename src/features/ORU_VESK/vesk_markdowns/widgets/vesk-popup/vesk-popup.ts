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

/** The popups of the markdown screens. */
export const veskPopUp = {
  /** Resolves when the popup has closed, no matter how. */
  async showAlert({ title, subTitle = '', okText = text('okText') }: VeskPopUpOptions): Promise<void> {
    await showPopup({ holdsScans: true, title, contents: [explained(subTitle)], buttons: [{ text: okText }] })
  },

  /** Resolves to true if the associate agreed. */
  showConfirmPopup: async ({ title, subTitle, okText }: VeskPopUpOptions) =>
    (await $kvAdvPopup.show({ title, msg: subTitle, rightText: okText, rightTap: () => true })) === true,
}
