import { ref } from 'vue'
import { LoggingServices } from '@/back-end/operations/logging'
import { appScope } from '@/core/app-scope'
import { on } from '@/core/events'
import { giveBack } from '@/core/hand-over'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { $kvServiceManager } from '@/core/requests-under-way'
import { screens } from '@/core/screens/screens'
import { text, type TextKey } from '@/core/text'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'

declare global {
  interface Window {
    /**
     * Finds out whether there is another build of the app by now. Resolves to undefined if the server can't be reached.
     * Only the packaged app has this.
     */
    isOutdated?: () => Promise<boolean | undefined>
  }
}

/**
 * The server may be given a new build while the app is in use, and then no longer has the files of the screens that
 * were not opened yet. Only a restart helps.
 */
export function offerUpdates() {
  on('partNotLoaded', async () => {
    if (!(await window.isOutdated?.())) return
    LoggingServices.LogEvent({
      appSection: 'Landing Page',
      title: 'App updated while in use',
      version: appScope.appVersion,
    })
    // The former message asks to try again, which doesn't help.
    $kvToastr.remove()
    $kvToastr.warning(text('appUpdated'), undefined, {
      text: text('restartApp'),
      onTap: async () => (await isConnected()) && restartApp(() => location.reload()),
    })
  })
}

const NEXT_TRY_MS = 2000

/** Waits for a connection, because the page could not be loaded again without one. The associate can cancel that. */
async function isConnected(): Promise<boolean> {
  const hasLeft = screens.whetherLeft()
  const title = ref<TextKey>('loading')
  let isOver = false
  async function connect() {
    while (!isOver && !hasLeft() && (await window.isOutdated!()) === undefined) {
      title.value = 'noConnection'
      await new Promise((resolve) => setTimeout(resolve, NEXT_TRY_MS))
    }
  }
  try {
    await $oruLoading.during($kvServiceManager.orCancelled(connect()), { title: () => text(title.value) })
    return !hasLeft()
  } catch {
    return false
  } finally {
    isOver = true
  }
}

/** Restarts the app once the work on its screens has ended. The associate may decide to go on with it. */
export async function restartApp(restart: () => void) {
  await $oruLoading.whenChanged()
  if (screens.hasEntries() && !(await askToRestart())) return
  // The associate may stay, or be led to the work that is still to be finished.
  if (!(await screens.go('landingPage')) || screens.front?.state !== 'landingPage') return
  await giveBack()
  restart()
}

const askToRestart = () =>
  $kvAdvPopup.show({
    title: text('restartApp'),
    msg: text('restartEndsEntries'),
    rightText: text('restartApp'),
    rightTap: () => true,
  })
