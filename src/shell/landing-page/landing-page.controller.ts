/*
 * Sets up the landing page: its header, its side menu and the way to other screens. Each entry
 * clears the mark of the active menu item and is then reported to startUp, which decides what has
 * to be done. loadState sets that mark again before it navigates.
 */
import { appCache } from '@/core/app-cache'
import { lackedForSignOn } from '@/core/device/kv-sso'
import { onPlatformReady } from '@/core/device/native'
import { lockToPortrait } from '@/core/device/web-view'
import type { PlaceName } from '@/core/screens/place'
import type { Screen } from '@/core/screens/screen'
import { $stateLoader } from '@/core/screens/state-loader'
import { text } from '@/core/text'
import { sideMenu } from '../layout/layout.controller'
import { codePushService } from './code-push'
import { startUp } from './start-up'

export function LandingPageController(screen: Screen) {
  screen.header(() => ({ title: text('landingPageTitle'), back: false }))

  onPlatformReady(() => {
    void codePushService.checkForUpdate()
    lockToPortrait()
  })
  screen.onBeforeEnter(() => appCache().remove('activeSideMenu'))
  screen.onEntered(() => void startUp.landingPageEntered())

  // Works out the text on each call, so the page follows startUp.trouble as it changes. Without
  // trouble no text is looked up.
  const whyFailed = () =>
    startUp.trouble.value && text(startUp.trouble.value, { '^^^': lackedForSignOn() ?? '' })

  return { menu: sideMenu, loadState, whyFailed, tryAgain: startUp.tryAgain }
}

function loadState(state: PlaceName) {
  appCache().add('activeSideMenu', state)
  void $stateLoader.go(state)
}
