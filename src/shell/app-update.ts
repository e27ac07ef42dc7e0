import { LoggingServices } from '@/back-end/operations/logging'
import { appScope } from '@/core/app-scope'
import { on } from '@/core/events'
import { giveBack } from '@/core/hand-over'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { $kvAdvPopup } from '@/kit/dialogs/adv-popup'

declare global {
  interface Window {
    /** Finds out whether the server has another build of the app by now. Only the packaged app has this. */
    isOutdated?: () => Promise<boolean>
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
      onTap: () => restartApp(() => location.reload()),
    })
  })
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
