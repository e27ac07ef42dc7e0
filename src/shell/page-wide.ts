import { appCache } from '@/core/app-cache'
import { barcodeFactory } from '@/core/device/barcode'
import { camera } from '@/core/device/camera'
import { hardwareKey } from '@/core/device/hardware-key'
import { loadPlugins } from '@/core/device/load-plugins'
import { scanner } from '@/core/device/scanner'
import { user, type HostUserInfo } from '@/core/user'
import { navigateToState } from './landing-page/deep-links'

/** Names by which the host container, plugins and parent apps reach the app. */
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
    /** Set by the page's first script. */
    startIsDue: boolean
    load?: () => void
    showKeyboard?: () => void
    hideKeyboard?: () => void
    /** For whoever develops, while topstock is pulled. */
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
  Object.assign(window, names, loadPlugins())
}
