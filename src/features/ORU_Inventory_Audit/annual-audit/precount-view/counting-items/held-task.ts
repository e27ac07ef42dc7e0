import { closeLayers } from '@/core/overlays/layers'
import { $oruLoading } from '@/core/overlays/loading'
import type { PlaceName } from '@/core/screens/place'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { answerTo, type WhenFailed } from '@/kit/ask-back-end'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { $kvBasicPopup } from '@/kit/dialogs/basic-popup'
import type { CountTaskLocation } from '../../../common/count-task'
import { $invAuditLockOut } from '../../../common/inventory-audit-lock-out.service'
import { $itemDataCache } from '../../../common/item-data-cache.service'
import { useStillThere } from './still-there'

const details: PlaceName = 'annualAuditEditDetails'
/** They open over the count, which stays as it is. */
const overTheCount: PlaceName[] = ['items-in-xref', 'create-local-70-type', details]
/** The way back from a count leads past them. */
const flow: PlaceName[] = [
  'annualAuditScanItem',
  'annualAuditReview',
  'annualAuditRecountEval',
  'annualAuditNotCounted',
  'annualPrecountScanAisle',
  details,
]

interface Rules {
  /** Whether something would be lost: then whoever leaves is asked. */
  hasStarted: () => boolean
  question?: TextKey
  /** Takes back what was started, before the task is given back. */
  undo?: () => Promise<unknown>
  /** How long the lock holds, where it is asked at its end whether the associate is still there. */
  lasts?: number
}

/** Keeps a task for whoever counts or settles it, and gives it back once they are done or have left. */
export function useHeldTask(
  screen: Screen,
  task: CountTaskLocation,
  { hasStarted, question = 'leaveConfirmMsg', undo, lasts }: Rules,
) {
  let isSubmitting = false
  let isOver = false

  /** Its details are a part of it. */
  const isInSight = () =>
    screen.inFront || (screens.front?.state === details && screens.behind?.state === screen.state)

  const stillThere = useStillThere(screen, {
    lasts,
    canAsk: () => isInSight() && !isSubmitting,
    goOn: () => void $invAuditLockOut.callLockService(task, { lockStatus: true }).catch(() => {}),
    giveUp() {
      // Whatever else was asked has no answer.
      closeLayers()
      setTimeout(closeOut)
    },
  })

  screen.onEntered(() => isOver && lead())

  screen.onBeforeLeave(async ({ state }) => {
    if (isOver || overTheCount.includes(state)) return true
    if (isSubmitting) return false
    const isCounting = hasStarted()
    if (isCounting && !(await askToLeave(question))) return false
    const first = isCounting ? undo : undefined
    if (screen.inFront && (isCounting || state === screens.behind?.state)) {
      // Once this departure is off.
      setTimeout(() => closeOut(first))
      return false
    }
    void giveBack(first)
    return true
  })

  // Nobody is asked when the next associate signs in.
  screen.on('associateLeaves', () => {
    const isHeld = task.lock && !isOver && !isSubmitting
    end()
    if (isHeld) $invAuditLockOut.callLockService(task, { lockStatus: false }).catch(() => {})
  })

  /** Gives the task back, and shows where the associate came from. */
  async function closeOut(first?: Rules['undo']) {
    await giveBack(first)
    if (isInSight()) await lead()
  }

  async function giveBack(first?: Rules['undo']) {
    if (isOver) return
    end()
    await first?.()
    if (!task.lock) return
    const unlocking = $invAuditLockOut.callLockService(task, { lockStatus: false })
    try {
      await $oruLoading.during(unlocking, { canCancel: false })
    } catch {
      await $kvBasicPopup.show({ msg: text('unableToUnlockMsg') })
    }
  }

  /** From then on there is nothing to keep or to ask. */
  function end() {
    isOver = true
    stillThere.stop()
  }

  function lead() {
    $itemDataCache.removeItemData()
    return screens.backPast(flow)
  }

  return {
    closeOut,
    end,
    lead,

    /** Nobody leaves, or is asked whether they are still there, while the counts are under way. */
    async submit<T>(counts: Promise<T>, whenFailed: WhenFailed, complete: (answer: T) => Promise<unknown>) {
      isSubmitting = true
      try {
        const sent = counts.then((answer) => ({ answer }))
        const done = await answerTo(sent, whenFailed, { canCancel: false })
        // Whoever has signed in meanwhile has nothing to do with it.
        if (done && !isOver) await complete(done.answer)
      } finally {
        isSubmitting = false
        stillThere.askIfDue()
      }
    },
  }
}

const askToLeave = (question: TextKey) =>
  $kvAdvPopup.show({
    title: text('leaveThisPageTxt'),
    msg: text(question),
    leftText: text('stayOnThisPageTxt'),
    rightText: text('leaveTxt'),
    rightTap: () => true,
  })
