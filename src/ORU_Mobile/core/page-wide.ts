/*
 * Puts parts of the app on `window`, where code outside its modules can reach them. `PageWide`
 * types the names once, for the object that is published and for `Window` itself.
 */
import { barcodeFactory } from '@/ORU_Widgets_Components/components/barcode/barcode.factory'
import { camera } from '@/ORU_Widgets_Components/components/peripheral/camera'
import { hardwareKey } from '@/ORU_Widgets_Components/components/peripheral/hardwareKey'
import { scanner } from '@/ORU_Widgets_Components/components/peripheral/scanner'
import { user, type HostUserInfo } from '@/ORU_Widgets_Components/components/user/user'
import { loadPlugins } from '@/plugins/load-plugins'
import { navigateToState } from '../landing-page/deep-links'
import { appCache } from './app-cache'

/** Names by which the host container, plugins and parent apps reach the app. */
interface PageWide {
  scanner: typeof scanner
  hardwareKey: typeof hardwareKey
  camera: typeof camera
  appCache: typeof appCache
  barcodeFactory: typeof barcodeFactory
  /**
   * Called as a property of `window`, so it must not rely on `this` being `user`.
   */
  setUserDetails: (info: HostUserInfo) => void
  navigateToState: typeof navigateToState
}

declare global {
  // Partial, because the names are missing until `publishPageWide` has run.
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
  // The plugins come last, so one that returns a name from above replaces it.
  Object.assign(window, names, loadPlugins())
}
