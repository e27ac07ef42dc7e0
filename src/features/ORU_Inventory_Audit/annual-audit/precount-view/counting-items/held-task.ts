import { closeLayers } from '@/core/overlays/layers'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import type { PlaceName } from '@/core/screens/place'
import type { Screen } from '@/core/screens/screen'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { report, type WhenFailed } from '@/kit/ask-back-end'
import { answerToChange, repeatable, UNCLEAR_MS, type Words } from '@/kit/changes'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'
import { inPopup } from '@/kit/telling'
import { nameOfTask, type CountTaskLocation } from '../../../common/count-task'
import { forgetHandIn } from '../../../common/hand-in'
import { $invAuditLockOut } from '../../../common/inventory-audit-lock-out.service'
import { $itemDataCache } from '../../../common/item-data-cache.service'
import { useStillThere } from './still-there'

const details: PlaceName = 'annualAuditEditDetails'
/**
 * The screens that belong to a count. The way back skips them, up to the list in which the associate chose the task.
 */
const flow: PlaceName[] = [
  'annualAuditScanItem',
  'annualAuditReview',
  'annualAuditRecountEval',
  'annualAuditNotCounted',
  'annualPrecountScanAisle',
  details,
]

interface Rules {
  /** Whether leaving would lose counts. The associate is then asked to confirm. */
  hasStarted: () => boolean
  question?: TextKey
  /**
   * Takes back what the associate has started, before the task is given back. `wasSent` is true if the counts were
   * sent, so they may be recorded.
   */
  undo?: (wasSent: boolean) => unknown
  /**
   * How long the task's lock lasts, in milliseconds. When it ends, the associate is asked whether they are still
   * there. Without it, nobody is asked.
   */
  lasts?: number
}

/** Holds a task while the associate counts or settles it, and gives it back when they finish or leave. */
export function useHeldTask(
  screen: Screen,
  task: CountTaskLocation,
  { hasStarted, question = 'leaveConfirmMsg', undo, lasts }: Rules,
) {
  /**
   * What happens when the screen is left. "counting": ask, undo and give back. "given up": undo and give back.
   * "counted": only give back. "over": nothing.
   */
  let stage: 'counting' | 'given up' | 'counted' | 'over' = 'counting'
  /** Stays true until the steps that follow a submission are done. */
  let isSubmitting = false
  let wasSent = false
  /**
   * The message about a submission that may be recorded. It replaces the usual question when the associate leaves.
   */
  let inDoubt: string | undefined

  /** The screen of the task's details counts as part of this one. */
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
      // The associate is gone, so all open dialogs close without an answer.
      closeLayers()
      setTimeout(giveUp)
    },
  })

  // A detour may lead back to this screen after its task has ended.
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
    // Also reported if no answer came: colleagues may have to wait until the lock ends.
    await $oruLoading.quietly(unlocking).catch((failure) => report(failure, inPopup('unableToUnlockMsg')))
  }

  /**
   * Ends the hold without giving the task back: the back end has ended the task, or another screen has taken it over.
   */
  function end() {
    stage = 'over'
    stillThere.stop()
  }

  /**
   * Goes back to the screen from which the associate came. If they choose to stay, the items that were looked up are
   * still needed.
   */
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
    /** Leaves the screen without asking. */
    giveUp,

    /** Leaves the screen and keeps the submitted counts. */
    async finish() {
      if (stage === 'over') return
      stage = 'counted'
      await lead()
    },

    /** Submits the counts with `send`, then calls `complete` with the answer. */
    async submit<T>(
      send: () => Promise<T>,
      whenRefused: WhenFailed,
      complete: (answer: T) => unknown,
      words: Words = repeatable(nameOfTask(task)),
    ) {
      isSubmitting = wasSent = true
      const tellUnclear = (said: string) => $kvToastr.warning((inDoubt = said), UNCLEAR_MS)
      try {
        const submitted = await answerToChange(words, send, whenRefused, { canCancel: false, tellUnclear })
        if (submitted) await complete(submitted.answer)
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
