import { LoggingServices } from '@/back-end/operations/logging'
import { appScope } from '@/core/app-scope'
import { native } from '@/core/device/native'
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
    if (name === text('fssTitle')) return openFeatureSpace()
    let successful: boolean | undefined
    try {
      successful = await SideNavigation.checkAppAvailability(target)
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

  /** Rejects if the device can't tell which apps are installed. */
  async checkAppAvailability({ url, packageName }: AppSwapTarget): Promise<boolean> {
    const { appAvailability, device } = native() ?? {}
    if (!appAvailability) throw new Error('this device cannot tell whether an app is installed')
    const name = !device?.platform ? '' : device.platform === 'iOS' ? url : packageName
    return answer((yes, no) => appAvailability.check(name, yes, no))
  },
}

const tellMissing = (name: string) => $kvToastr.error(text('errAppNotInstalled', { '^^^': name }), TOAST_MS)

/** Opens the app for feature displays if it is installed, else this app's own screens for them. */
async function openFeatureSpace() {
  const app = settings.siblingApps.featureSpace
  const launcher = native()?.appLauncher
  if (launcher && (await answer((yes, no) => launcher.canLaunch(app, yes, no)))) launchApp(app.packageName)
  else void $stateLoader.go('featureSpaceSales')
}

/** The device answers by calling one of two callbacks. */
const answer = (ask: (yes: () => void, no: () => void) => void) =>
  new Promise<boolean>((resolve) =>
    ask(
      () => resolve(true),
      () => resolve(false),
    ),
  )

export function launchApp(packageName: string) {
  const tell = (answer: unknown) => console.log(`launching ${packageName}`, answer)
  native()?.appLauncher?.launch({ packageName }, tell, tell)
}
