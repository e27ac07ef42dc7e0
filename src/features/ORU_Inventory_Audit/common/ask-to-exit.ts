import { text } from '@/core/text'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'

/** Counts that were typed over are lost unless they are saved. */
export const askToExit = async () =>
  !!(await $kvAdvPopup.show({
    title: text('exitTxt'),
    msg: text('exitMsg'),
    leftText: text('cancel').toUpperCase(),
    rightText: text('exit'),
    rightTap: () => true,
  }))
