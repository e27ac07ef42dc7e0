import { closeLayers } from '@/core/overlays/layers'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { PlaceName } from '@/core/screens/place'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { report, type WhenFailed } from '@/kit/ask-back-end'
import { repeatable, succeeds, UNCLEAR_MS, type Words } from '@/kit/changes'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { inPopup } from '@/kit/telling'
import { nameOfTask, type CountTaskLocation } from '../../../common/count-task'
import { forgetHandIn } from '../../../common/hand-in'
import { $invAuditLockOut } from '../../../common/inventory-audit-lock-out.service'
import { $itemDataCache } from '../../../common/item-data-cache.service'
import { useStillThere } from './still-there'

const details: PlaceName = 'annualAuditEditDetails'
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
  /** Takes back what was started, before the task is given back. Its counts may have been handed in all the same. */
  undo?: (wasSent: boolean) => unknown
  /** How long the lock holds, where it is asked at its end whether the associate is still there. */
  lasts?: number
}

/** Keeps a task for whoever counts or settles it, and gives it back once they are done or have left. */
export function useHeldTask(
  screen: Screen,
  task: CountTaskLocation,
  { hasStarted, question = 'leaveConfirmMsg', undo, lasts }: Rules,
) {
  /** What is left to do at its end: ask and undo, only undo, only give it back, nothing. */
  let stage: 'counting' | 'given up' | 'counted' | 'over' = 'counting'
  /** Until it is known what follows from the counts. */
  let isSubmitting = false
  let wasSent = false
  /** Said of counts that may be recorded. */
  let inDoubt: string | undefined

  /** Its details are a part of it. */
  const isInSight = () =>
    screen.inFront || (screens.front?.state === details && screens.behind?.state === screen.state)

  const stillThere = useStillThere(screen, {
    lasts,
    canAsk: () => isInSight() && !isSubmitting,
    goOn() {
      const extending = $invAuditLockOut.callLockService(task, { lockStatus: true })
      $oruLoading.quietly(extending).catch(() => {})
    },
    giveUp() {
      // Whatever else was asked has no answer.
      closeLayers()
      setTimeout(giveUp)
    },
  })

  // A later way back may lead here.
  screen.onEntered(() => stage === 'over' && lead())

  screen.unfinished({
    isThere: () => stage !== 'over' && (!!task.lock || hasStarted()),
    ask: () => stage !== 'counting' || !hasStarted() || askToLeave(inDoubt ?? text(question)),
    undo: () => $invAuditLockOut.giveBack(giveBack()),
  })

  async function giveBack() {
    const isCounted = stage === 'counted'
    end()
    $itemDataCache.removeItemData()
    if (!isCounted) await undo?.(wasSent)
    forgetHandIn(task)
    if (!task.lock) return
    const unlocking = $invAuditLockOut.callLockService(task, { lockStatus: false })
    // Without an answer, too, others may have to wait until the lock ends.
    await $oruLoading.quietly(unlocking).catch((failure) => report(failure, inPopup('unableToUnlockMsg')))
  }

  /** From then on there is nothing to keep or to ask: the task has ended, or another screen holds it. */
  function end() {
    stage = 'over'
    stillThere.stop()
  }

  /** Shows where the associate came from. Whoever stays after all needs what was looked up. */
  async function lead() {
    if (await screens.backPast(flow)) $itemDataCache.removeItemData()
  }

  function giveUp() {
    if (stage === 'counting') stage = 'given up'
    return lead()
  }

  return {
    lead,
    end,
    /** Leaves without a question. */
    giveUp,

    /** Leaves what was counted, which stands. */
    async finish() {
      if (stage === 'over') return
      stage = 'counted'
      await lead()
    },

    /** Hands in the counts, and goes on with what follows from them. */
    async submit<T>(
      counts: Promise<T>,
      whenRefused: WhenFailed,
      complete: (answer: T) => unknown,
      words: Words = repeatable(nameOfTask(task)),
    ) {
      isSubmitting = wasSent = true
      const tellUnclear = (said: string) => $kvToastr.warning((inDoubt = said), UNCLEAR_MS)
      try {
        if (await succeeds(words, counts, whenRefused, { canCancel: false, tellUnclear }))
          await complete(await counts)
      } finally {
        isSubmitting = false
        stillThere.askIfDue()
      }
    },
  }
}

const askToLeave = async (msg: string) =>
  !!(await $kvAdvPopup.show({
    title: text('leaveThisPageTxt'),
    msg,
    leftText: text('stayOnThisPageTxt'),
    rightText: text('leaveTxt'),
    rightTap: () => true,
  }))
