import { computed, ref } from 'vue'
import { changesInDoubt } from '@/back-end/changes-in-doubt'
import { AssociateServicesPublic } from '@/back-end/operations/associate'
import { appScope } from '@/core/app-scope'
import { $kvToastr } from '@/core/overlays/toastr'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user } from '@/core/user'
import { asked, settled, succeeds } from '@/kit/changes'
import { signingIn } from '../landing-page/signing-in'

const TOAST_MS = 5000

/** No operation can tell whether feedback has arrived. */
const feedbacks = changesInDoubt({ name: 'feedback' })

export function SendFeedbackController(screen: Screen) {
  screen.header(() => ({ title: 'Feedback', back: false }))

  const liked = ref<boolean>()
  const message = ref('')
  /** A dislike needs a message. */
  const lacksReason = computed(() => liked.value === false && !message.value.trim())

  async function send() {
    if (!user.getUser().token) {
      // The request for a token runs in the background. The associate has to tap again when it has arrived.
      void signingIn.userInitialize()
      return $kvToastr.error(text('errFeedback'), TOAST_MS)
    }
    const category = text(liked.value ? 'likeMailSubject' : 'unlikeMailSubject')
    const data = {
      liked: !!liked.value,
      category,
      subject: `${appScope.isKorvoOrTallis} ORU:${category}`,
      message: message.value,
    }
    // Feedback counts as a repetition only if associate, choice and message are the same.
    const about = JSON.stringify([user.getUser().userid, liked.value, message.value])
    const former = await settled(feedbacks, about)
    if (!former) return
    if (!former.length) {
      const name = text('feedback')
      const change = () =>
        feedbacks.make({ about, name }, () =>
          AssociateServicesPublic.SendFeedback({ user: user.getUser(), data }),
        )
      if (!(await succeeds(asked(name), change, 'errFeedback'))) return
    }
    if (screen.inFront) void screens.go('landingPage')
    $kvToastr.success(text('successFeedback'), TOAST_MS)
  }

  return {
    liked,
    message,
    lacksReason,
    canSend: computed(() => liked.value !== undefined && !lacksReason.value),
    choose: (choice: boolean) => void (liked.value = choice),
    send,
  }
}
