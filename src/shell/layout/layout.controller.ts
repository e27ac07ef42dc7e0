/*
 * Holds the one reactive state of the side menu and turns taps into a change of screen, a swap to
 * another app or an exit. The start-up's `appLoaded` event fills in the entries and the associate,
 * while `refreshMenus` replaces the entries alone. Opening an option stores its parent entry in
 * the app cache, from which `showActiveMenu` takes the entry to unfold. Once `LayoutController`
 * has run, a change of the front screen closes the menu, whatever caused the change.
 */
import { computed, reactive, watch } from 'vue'
import { appCache } from '@/core/app-cache'
import { hasFlag } from '@/core/app-config'
import { appScope } from '@/core/app-scope'
import { bus } from '@/core/bus'
import { signOnPlugin } from '@/core/device/kv-sso'
import { launchApp, openApp } from '@/core/device/other-apps'
import { broadcast } from '@/core/events'
import type { PlaceName } from '@/core/screens/place'
import { screens } from '@/core/screens/screens'
import { $stateLoader } from '@/core/screens/state-loader'
import { useEvent } from '@/core/screens/use-screen'
import { settings } from '@/core/settings'
import { text } from '@/core/text'
import type { UserDetails } from '@/core/user'
import type { AppSwapTarget, MenuEntry } from '@/shared/menus'
import type { ParentAppData } from '../landing-page/deep-links'
import { exitHalyard } from '../landing-page/start-up'

/** The data that the start-up passes to the side menu. */
export interface LayoutInfo {
  /**
   * Empty while no configuration is in use. A failed start-up reads the length to decide whether
   * the associate can go on working.
   */
  menus: MenuEntry[]
  user?: UserDetails
  showChange?: boolean
  title?: string
  parentAppName?: string
  parentAppData?: ParentAppData
  siteId?: string
  onResumeState?: string
  showBackToPreviousApp?: boolean
}

const ACTIVE = 'activeSideMenu'

/** The state of the side menu, which the landing page shows, too. There is one for the whole run. */
const navigation = reactive({
  isOpen: false,
  menus: [] as MenuEntry[],
  user: undefined as UserDetails | undefined,
  showTraining: false,
  showBackToPreviousApp: false,
  parentAppName: '',
  parentAppData: undefined as ParentAppData | undefined,
})

/** The entries below those of the store's configuration. */
const fixedEntries = computed(() => {
  const entries: { name: string; state: PlaceName; shows: boolean }[] = [
    { name: text('trainingVideos'), state: 'videos-playlist-selection', shows: navigation.showTraining },
    { name: text('feedback'), state: 'sendFeedback', shows: !appScope.international },
    { name: text('settings'), state: 'settings', shows: true },
  ]
  return entries.filter(({ shows }) => shows)
})

export function LayoutController() {
  useEvent('appLoaded', ({ menus, user, ...rest }) => {
    // The array is taken over from the start-up's layout, not copied, so unfolding an entry sets
    // `expanded` there, too.
    navigation.menus = menus
    navigation.user = user
    navigation.showTraining = hasFlag('@UA-PRICE-CHG')
    // Without that flag the rest, such as `title`, is dropped, and the data of an earlier parent
    // app stays as it is.
    if (rest.showBackToPreviousApp) Object.assign(navigation, rest)
    showActiveMenu()
  })
  useEvent('refreshMenus', (menus) => {
    navigation.menus = menus ?? []
  })
  useEvent('showBackToPreviousApp', (_, parentAppName, parentAppData) => {
    Object.assign(navigation, { showBackToPreviousApp: true, parentAppName, parentAppData })
  })
  useEvent('sideMenuAppSwapSuccess', ({ url }) => openApp(url))
  // Closes the menu, so that it doesn't cover the scanned item.
  useEvent('scanned', () => toggle(false))
  watch(
    () => screens.front,
    () => {
      toggle(false)
      showActiveMenu()
    },
    { flush: 'post' },
  )

  return { navigation, fixedEntries, menuAction, loadState, exit, headBackToPreviousApp, toggle }
}

export const sideMenu = navigation

/**
 * Without an argument it flips the menu. Bound directly as an event handler, it would get the
 * event as `isOpen`, which is truthy, and so could never close the menu.
 */
function toggle(isOpen = !navigation.isOpen) {
  navigation.isOpen = isOpen
}

/** Handles a tap on a top-level entry: it unfolds the entry's options, or opens its screen. */
function menuAction(entry: MenuEntry) {
  if (entry.options.length) expandMenu(entry.state, !entry.expanded)
  else loadState(entry.state, entry.name)
}

function expandMenu(state: PlaceName | undefined, expanded: boolean) {
  // The same pass folds the entries with another state, so unfolding one closes the one before.
  for (const entry of navigation.menus) entry.expanded = entry.state === state && expanded
}

function showActiveMenu() {
  expandMenu(appCache().get(ACTIVE), true)
}

function loadState(target: PlaceName | AppSwapTarget, name = '') {
  toggle(false)
  if (typeof target === 'string') {
    // For a target that is no entry's option, nothing is stored after the removal, so no former
    // parent unfolds again.
    const parent = navigation.menus.find(({ options }) => options.some(({ state }) => state === target))
    appCache().remove(ACTIVE)
    if (parent) appCache().add(ACTIVE, parent.state)
    bus.clear()
    void $stateLoader.go(target, undefined, { startsTask: true })
  } else {
    broadcast('sideMenuAppSwap', target, name)
  }
  appCache().clearCache()
}

function exit() {
  toggle(false)
  // Nothing waits for the result, because `exitHalyard` itself resumes the landing page or a kept
  // link if the associate stays.
  exitHalyard()
}

/** Only the standalone app can open another app. The URL scheme was checked when the link came. */
function headBackToPreviousApp() {
  toggle(false)
  const scheme = navigation.parentAppData?.parentAppCustomUrlScheme
  if (!signOnPlugin() || !scheme) return
  // This value is no URL scheme to open. The app it stands for is launched by its package name.
  if (scheme === 'Features') launchApp(settings.siblingApps.featureSpace.packageName)
  else openApp(scheme)
}

declare module '@/core/events' {
  interface ServiceEvents {
    appLoaded: [layout: LayoutInfo]
  }
}
