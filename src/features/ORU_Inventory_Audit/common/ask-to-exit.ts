import { text } from '@/core/text'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'

/** Asks for confirmation, because corrected counts are lost if the associate leaves without saving. */
export const askToExit = async () =>
  !!(await $kvAdvPopup.show({
    title: text('exitTxt'),
    msg: text('exitMsg'),
    leftText: text('cancel').toUpperCase(),
    rightText: text('exit'),
    rightTap: () => true,
  }))
