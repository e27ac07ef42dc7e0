import { appCache } from '@/core/app-cache'
import { native, onDeviceReady } from '@/core/device/native'
import type { PlaceName } from '@/core/screens/place'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { sideMenu } from '../layout/layout.controller'
import { codePushService } from './code-push'
import { startUp } from './start-up'

export function LandingPageController(screen: Screen) {
  screen.header(() => ({ title: text('landingPageTitle'), back: false }))

  whenPlatformIsReady(() => {
    void codePushService.checkForUpdate()
    lockToPortrait()
  })
  screen.onBeforeEnter(() => appCache().remove('activeSideMenu'))
  screen.onEntered(() => void startUp.landingPageEntered())

  return { menu: sideMenu, loadState, trouble: startUp.trouble, tryAgain: startUp.tryAgain }
}

function loadState(state: PlaceName) {
  appCache().add('activeSideMenu', state)
  void $stateLoader.go(state)
}

/** Without a native container, there is no event to wait for. */
const whenPlatformIsReady = (run: () => void) => (native() ? onDeviceReady(run) : run())

function lockToPortrait() {
  const orientation = window.screen.orientation as { lock?: (to: string) => Promise<void> } | undefined
  // Browsers refuse to lock the orientation. Devices do it.
  orientation?.lock?.('portrait-primary').catch(() => {})
}
