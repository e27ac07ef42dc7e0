/*
 * Asks the native container about other apps and opens them, by package name or by URL scheme. The
 * container answers through a yes and a no callback, which `isTrue` is given to turn into one
 * result.
 */
import { attempt, isTrue } from './attempt'
import { native } from './native'

interface App {
  /** The app's URL scheme. */
  url: string
  packageName: string
}

export const canLaunch = (packageName: string) =>
  isTrue(`find ${packageName}`, (yes, no) => native()!.appLauncher!.canLaunch({ packageName }, yes, no))

export function launchApp(packageName: string) {
  const tell = (answer: unknown) => console.log(`launching ${packageName}`, answer)
  // Both outcomes go to the same callback, so a refused launch is only logged and the caller
  // doesn't learn of it.
  attempt(`launch ${packageName}`, () => native()!.appLauncher!.launch({ packageName }, tell, tell))
}

/** Rejects if the device can't tell which apps are installed. */
export async function isInstalled({ url, packageName }: App): Promise<boolean> {
  // Without a container, the empty object lets the check below throw its own error.
  const { appAvailability, device } = native() ?? {}
  if (!appAvailability) throw new Error('this device cannot tell whether an app is installed')
  const name = !device?.platform ? '' : device.platform === 'iOS' ? url : packageName
  return isTrue(`find ${name}`, (yes, no) => appAvailability.check(name, yes, no))
}

/** Opens another app by its URL scheme. */
export const openApp = (scheme: string) =>
  void attempt(`open ${scheme}`, () => window.open(`${scheme}://`, '_system'))
