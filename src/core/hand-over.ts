import { watch } from 'vue'
import { broadcast } from './events'
import { openDialogs, openLayer, type OpenLayer } from './overlays/layers'
import { $oruLoading } from './overlays/loading'
import { $kvToastr, toasts } from './overlays/toastr'
import Waiting from './overlays/waiting.vue'
import { $kvServiceManager } from './requests-under-way'
import { text } from './text'

/**
 * The next associate waits for 20 seconds at most. The last five seconds are kept for giving back locks and audits,
 * which may take several requests. A change that has no answer after 15 seconds is cancelled and counts as in doubt.
 */
const CHANGES_END_MS = 15_000
const ALL_ENDS_MS = 20_000
/**
 * An answer that takes longer than this counts as lost. That leaves time for a job of several steps to check what
 * happened and to finish: an item that was taken out of one bin must still get into the other one.
 */
const ANSWERS_END_MS = 10_000

/**
 * Ends the work of the associate who leaves, while they are still signed in. First the changes under way finish, with
 * all their steps. Then the screens give back what they hold, such as locks. Open dialogs close without an answer.
 * Returns undefined if there was nothing to wait for.
 */
export function endWork(): Promise<void> | undefined {
  const start = Date.now()
  let hasEnded = false
  let wait: OpenLayer | undefined

  async function end() {
    if (isBusy()) {
      const timer = window.setTimeout($kvServiceManager.loseAnswers, ANSWERS_END_MS)
      await finish(CHANGES_END_MS)
      window.clearTimeout(timer)
    }
    const wasReading = $kvServiceManager.cancelReads()
    broadcast('associateLeaves')
    // A job may continue after its lookup was cancelled. Its next step still belongs to the associate who leaves.
    if (wasReading) await nextTurn()
    if (isBusy()) await finish(ALL_ENDS_MS)
    wait?.close()
    hasEnded = true
  }

  async function finish(latest: number) {
    if (!wait || wait.isClosed) wait = openWait()
    const stopClearing = watch([openDialogs, () => toasts.length], clear, { immediate: true })
    let timer: number | undefined
    const timeIsUp = new Promise<'late'>((resolve) => {
      timer = window.setTimeout(() => resolve('late'), start + latest - Date.now())
    })
    if ((await Promise.race([whenIdle(), timeIsUp])) === 'late') await giveUp()
    window.clearTimeout(timer)
    stopClearing()
  }

  const ending = end()
  return hasEnded ? undefined : ending
}

/** Gives back what the screens hold, such as locks, before the associate signs out or closes the app. */
export async function giveBack() {
  broadcast('associateLeaves')
  await $oruLoading.whenChanged()
}

const openWait = () =>
  openLayer({
    component: Waiting,
    props: { title: () => text('finishingWork') },
    isWait: true,
    isChange: true,
    stays: true,
    coversAll: true,
  })

/**
 * Cancels the changes under way, and every request that they send next. Otherwise such a request would be sent in the
 * next associate's name.
 */
async function giveUp() {
  $kvServiceManager.isClosed = true
  $oruLoading.abandon()
  await nextTurn()
  $kvServiceManager.isClosed = false
}

/** Closes the former associate's dialogs and messages, because the next associate already holds the device. */
function clear() {
  openDialogs().forEach((dialog) => dialog.close())
  $kvToastr.remove()
}

const isBusy = () => $oruLoading.isChanging() || openDialogs().length > 0

/** Waits until no change is under way and no dialog is open. A job may start another change when its dialog closes. */
async function whenIdle() {
  do {
    await $oruLoading.whenChanged()
    await nextTurn()
  } while (isBusy())
}

/** Waits for the code that runs directly after an answer or a cancelled request. */
const nextTurn = () => new Promise<void>((resolve) => setTimeout(resolve))
