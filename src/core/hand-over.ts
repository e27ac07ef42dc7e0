import { watch } from 'vue'
import { broadcast } from './events'
import { openDialogs, openLayer, type OpenLayer } from './overlays/layers'
import { $oruLoading } from './overlays/loading'
import { $kvToastr, toasts } from './overlays/toastr'
import Waiting from './overlays/waiting.vue'
import { $kvServiceManager } from './requests-under-way'
import { text } from './text'

/** The next associate waits no longer than this. What is still open then is in doubt, as after any lost answer. */
const LONGEST_MS = 20_000

/**
 * Ends the work of the associate who leaves, while they are still signed in: first the changes under way with all their
 * steps, then what their screens hold. Their dialogs close without an answer. Where none of this takes time, the work
 * has ended when the function returns, and there is nothing to wait for.
 */
export function endWork(): Promise<void> | undefined {
  let hasEnded = false
  let wait: OpenLayer | undefined
  let timer: number | undefined
  let timeIsUp: Promise<void> | undefined

  async function end() {
    if (isBusy()) await finish()
    // Nothing follows any more from what was being looked up.
    $kvServiceManager.cancelReads()
    broadcast('associateLeaves')
    if (isBusy()) await finish()
    window.clearTimeout(timer)
    wait?.close()
    hasEnded = true
  }

  async function finish() {
    wait ??= openLayer({
      component: Waiting,
      props: { title: () => text('finishingWork') },
      isWait: true,
      isChange: true,
      stays: true,
      coversAll: true,
    })
    timeIsUp ??= new Promise((resolve) => {
      timer = window.setTimeout(() => {
        // What was cancelled ends first, and nothing follows it: that would go out in the next associate's name.
        $kvServiceManager.isClosed = true
        $oruLoading.abandon()
        setTimeout(() => {
          $kvServiceManager.isClosed = false
          resolve()
        })
      }, LONGEST_MS)
    })
    const stopClearing = watch([openDialogs, () => toasts.length], clear, { immediate: true })
    await Promise.race([whenIdle(), timeIsUp])
    stopClearing()
  }

  const ending = end()
  return hasEnded ? undefined : ending
}

/** The next associate is there already: what is asked or said now is none of their business. */
function clear() {
  openDialogs().forEach((dialog) => dialog.close())
  $kvToastr.remove()
}

const isBusy = () => $oruLoading.isChanging() || openDialogs().length > 0

/** Closing a dialog may go on with a change. */
async function whenIdle() {
  do {
    await $oruLoading.whenChanged()
    await new Promise((resolve) => setTimeout(resolve))
  } while (isBusy())
}
