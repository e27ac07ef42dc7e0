import { appCache } from '@/core/app-cache'
import { barcodeFactory } from '@/core/device/barcode'
import { camera } from '@/core/device/camera'
import { hardwareKey } from '@/core/device/hardware-key'
import { loadPlugins } from '@/core/device/load-plugins'
import { scanner } from '@/core/device/scanner'
import { publish } from '@/core/device/web-view'
import { user, type HostUserInfo } from '@/core/user'
import { navigateToState } from './landing-page/deep-links'

/** Global names that the host container, plugins and parent apps use. */
interface PageWide {
  scanner: typeof scanner
  hardwareKey: typeof hardwareKey
  camera: typeof camera
  appCache: typeof appCache
  barcodeFactory: typeof barcodeFactory
  setUserDetails: (info: HostUserInfo) => void
  navigateToState: typeof navigateToState
}

declare global {
  interface Window extends Partial<PageWide> {
    /** Set by the script in index.html when the app may start. */
    startIsDue: boolean
    load?: () => void
    showKeyboard?: () => void
    hideKeyboard?: () => void
    /** A help for developers on the screens that pull topstock. */
    ORU_Downstock?: { scanAll?: () => void }
  }
}

export function publishPageWide() {
  const names: PageWide = {
    scanner,
    hardwareKey,
    camera,
    appCache,
    barcodeFactory,
    setUserDetails: user.setUserDetails,
    navigateToState,
  }
  publish({ ...names, ...loadPlugins() })
}
