/*
 * Handles the side menu's wish to switch to another app, once `start` has subscribed to it. The
 * entry for feature displays is opened from here, by app or by screen. For other entries the code
 * only checks whether the app is installed, then broadcasts that or shows an error, and logs the
 * result.
 */
import { LoggingServices } from '@/back-end/operations/logging'
import { appScope } from '@/core/app-scope'
import { canLaunch, isInstalled, launchApp } from '@/core/device/other-apps'
import { broadcast, on } from '@/core/events'
import { $kvToastr } from '@/core/overlays/toastr'
import { $stateLoader } from '@/core/screens/state-loader'
import { settings } from '@/core/settings'
import { text } from '@/core/text'
import type { AppSwapTarget } from './menus'

const TOAST_MS = 5000

/** Opens another app on the same device. */
export const SideNavigation = {
  start() {
    on('sideMenuAppSwap', (target, name) => void SideNavigation.sideMenuAppSwap(target, name))
  },

  async sideMenuAppSwap(target: AppSwapTarget, name: string) {
    // The name is compared with the text on display, so the menu must pass it in the same wording.
    // This path returns before the log entry.
    if (name === text('fssTitle')) return openFeatureSpace()
    // Stays undefined if the check itself fails, so that the log can tell this from an app that is
    // missing.
    let successful: boolean | undefined
    try {
      successful = await isInstalled(target)
      if (successful) broadcast('sideMenuAppSwapSuccess', target)
      else tellMissing(name)
    } catch (error) {
      $kvToastr.error(text('errCheckAppAvailabilityFailed', { '^^^': name }), TOAST_MS)
      console.error(error)
    }
    LoggingServices.LogEvent({
      appSection: 'Side Menu',
      version: appScope.appVersion,
      url: target.url,
      successful,
    })
  },

  checkAppAvailability: isInstalled,
}

const tellMissing = (name: string) => $kvToastr.error(text('errAppNotInstalled', { '^^^': name }), TOAST_MS)

/** Opens the app for feature displays if it is installed, else this app's own screens for them. */
async function openFeatureSpace() {
  const { packageName } = settings.siblingApps.featureSpace
  if (await canLaunch(packageName)) launchApp(packageName)
  else void $stateLoader.go('featureSpaceSales')
}
