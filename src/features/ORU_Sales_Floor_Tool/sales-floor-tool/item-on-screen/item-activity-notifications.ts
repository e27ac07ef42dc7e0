/*
 * Plays a sound and shows a popup that warns about a recent delivery or a feature before an item
 * is set to zero. The caller gets the popup's handle. Tapping cancel yields false and tapping
 * update yields true, and nothing is changed here, so acting on the answer is up to the caller.
 */
import { $audio } from '@/core/device/audio'
import Icon from '@/core/style/icon.vue'
import { text } from '@/core/text'
import { closePopup, type PopupHandle } from '@/kit/dialogs/popup'
import { $kvSectionWorkPopup } from '@/kit/dialogs/section-work-popup'

const questions = {
  RECENTDELIVERY: { title: 'recentlyDeliveredTxt', msg: 'itemRecentlyDeliveredMsg', picture: 'truck' },
  FEATURE: { title: 'onFeatureText', msg: 'itemOnFeatureMsg', picture: 'feature' },
} as const

/** Asks for confirmation before an item is set to zero that is probably still in the store. */
export const $itemActivityNotifications = {
  show(kind: keyof typeof questions): PopupHandle {
    const { title, msg, picture } = questions[kind]
    $audio.notify()
    return $kvSectionWorkPopup.show({
      holdsScans: true,
      title: text(title),
      msg1: text(msg) + text('setToZeroMsg'),
      msg2: { component: Icon, props: { name: picture, size: 72 } },
      buttons: [
        { text: text('cancel'), onTap: () => false },
        { text: text('updateText'), onTap: () => true },
      ],
    })
  },

  close: closePopup,
}
