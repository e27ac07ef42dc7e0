import { watch } from 'vue'
import { broadcast } from './events'
import { openDialogs, openLayer, type OpenLayer } from './overlays/layers'
import { $oruLoading } from './overlays/loading'
import { $kvToastr, toasts } from './overlays/toastr'
import Waiting from './overlays/waiting.vue'
import { $kvServiceManager } from './requests-under-way'
import { text } from './text'

/**
 * The next associate waits no longer than 20 seconds in all. The last five are kept for giving back locks and audits,
 * which may take several requests. A change that is still open after its time is in doubt, as after any lost answer.
 */
const CHANGES_END_MS = 15_000
const ALL_ENDS_MS = 20_000
/**
 * An answer that has not come by then counts as lost. A job of several steps can still find out what came about and end
 * properly: what it has taken out of one bin gets into another one.
 */
const ANSWERS_END_MS = 10_000

/**
 * Ends the work of the associate who leaves, while they are still signed in: first the changes under way with all their
 * steps, then what their screens hold. Their dialogs close without an answer. Where none of this takes time, the work
 * has ended when the function returns, and there is nothing to wait for.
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
    // A job may go on without what it was looking up. Its next step still belongs to the associate who leaves.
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

/** For an associate who leaves by themselves. What they hold can only be given back while they are signed in. */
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

/** Cancels the changes under way, and every request that would follow: it would go out in the next associate's name. */
async function giveUp() {
  $kvServiceManager.isClosed = true
  $oruLoading.abandon()
  await nextTurn()
  $kvServiceManager.isClosed = false
}

/** The next associate holds the device already: the former one's questions and messages are not for them. */
function clear() {
  openDialogs().forEach((dialog) => dialog.close())
  $kvToastr.remove()
}

const isBusy = () => $oruLoading.isChanging() || openDialogs().length > 0

/** A job may go on with another change when its dialog closes. */
async function whenIdle() {
  do {
    await $oruLoading.whenChanged()
    await nextTurn()
  } while (isBusy())
}

/** By then, everything has run that follows at once from an answer or a cancelled request. */
const nextTurn = () => new Promise<void>((resolve) => setTimeout(resolve))
