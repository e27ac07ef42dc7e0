/*
 * Sounds a notification and shows one of two questions about an item, chosen by its kind. The
 * caller gets the popup's handle, and the buttons answer false for cancel and true for update.
 */
import { text } from '@/ORU_Mobile/core/text'
import { $audio } from '@/ORU_Mobile/services/audio.service'
import Icon from '@/ORU_Mobile/style/icon.vue'
import { closePopup, type PopupHandle } from '../popup'
import { $kvSectionWorkPopup } from '../section-work-scan-outs-popup/section-work-scan-outs-popup.factory'

/**
 * The keys are the kinds that show accepts, so an entry added here widens its parameter type by
 * itself. The values are text keys and an icon name, kept as literals by `as const`.
 */
const questions = {
  RECENTDELIVERY: { title: 'recentlyDeliveredTxt', msg: 'itemRecentlyDeliveredMsg', picture: 'truck' },
  FEATURE: { title: 'onFeatureText', msg: 'itemOnFeatureMsg', picture: 'feature' },
} as const

/** Asks whether an item that is probably there is to be set to zero. The popup settles with the answer. */
export const $itemActivityNotifications = {
  show(kind: keyof typeof questions): PopupHandle {
    const { title, msg, picture } = questions[kind]
    $audio.notify()
    // The message joins the kind's own text with a shared ending: FEATURE gives itemOnFeatureMsg
    // followed by setToZeroMsg, with the feature icon as the second message.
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
