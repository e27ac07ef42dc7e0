import { $audio } from '@/core/device/audio'
import type { Screen } from '@/core/screens/screen'
import { text } from '@/core/text'
import { showPopup, type PopupHandle } from '@/kit/dialogs/popup'
import { $invAuditPrint } from '../../../common/inventory-print.service'
import InvAuditTimer from '../../widgets/inv-audit-timer/inv-audit-timer.vue'

const SECONDS_TO_ANSWER = 120
const UNTIL_OTHERS_CLOSED = 500

interface Rules {
  /** How long the task's lock lasts, in milliseconds. If this is unknown, the associate is never asked. */
  lasts?: number
  /** Whether the question may show now. If not, it waits until `askIfDue` is called. */
  canAsk: () => boolean
  goOn: () => void
  giveUp: () => void
}

/** Asks the associate whether they are still there, each time the lock of their task runs out. */
export function useStillThere(screen: Screen, { lasts, canAsk, goOn, giveUp }: Rules) {
  let timer: number | undefined
  let isDue = false
  let question: PopupHandle | undefined

  function start() {
    if (lasts) timer = window.setTimeout(due, lasts)
  }

  function due() {
    isDue = true
    askIfDue()
  }

  function askIfDue() {
    if (!isDue || question || !canAsk()) return
    $invAuditPrint.cleanupPrinter()
    window.clearTimeout(timer)
    timer = window.setTimeout(() => canAsk() && void ask(), UNTIL_OTHERS_CLOSED)
  }

  async function ask() {
    let isGone = false
    $audio.error()
    question = showPopup({
      title: text('stillThereTxt'),
      contents: [
        text('inactiveMsg'),
        { component: InvAuditTimer, props: { seconds: SECONDS_TO_ANSWER, onKick: leave } },
      ],
      buttons: [{ text: text('continueCount') }],
      holdsScans: true,
    })
    function leave() {
      isGone = true
      question?.close()
    }
    await question
    question = undefined
    // The associate left the screen while the question was open. It is asked again when they come back.
    if (!isDue || !(isGone || canAsk())) return
    isDue = false
    if (isGone) return giveUp()
    start()
    goOn()
  }

  function stop() {
    isDue = false
    window.clearTimeout(timer)
    question?.close()
  }

  start()
  screen.onEntered(askIfDue)
  screen.onDestroyed(stop)
  return { stop, askIfDue }
}
