import { nextTick, ref } from 'vue'
import { wasCancelled } from '@/back-end/service-error'
import { appCache } from '@/core/app-cache'
import { appScope } from '@/core/app-scope'
import { hardwareKey } from '@/core/device/hardware-key'
import { isHalyard, triggerHalyard } from '@/core/device/host-container'
import { lackedForSignOn, signOnPlugin } from '@/core/device/kv-sso'
import { storage } from '@/core/device/storage'
import { broadcast, on } from '@/core/events'
import { giveBack } from '@/core/hand-over'
import { closeLayers } from '@/core/overlays/layers'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { $kvServiceManager } from '@/core/requests-under-way'
import { screens } from '@/core/screens/screens'
import { loadLanguage, text, useLanguage } from '@/core/text'
import { user, type UserDetails } from '@/core/user'
import { $userSettings } from '@/core/user-settings'
import { annualInventory, findInventory, rememberInventory } from '@/shared/annual-inventory'
import { menus } from '@/shared/menus'
import { leftFor } from '@/shared/left-for'
import type { LayoutInfo } from '../layout/layout.controller'
import { CheckClockInService, type Trouble } from './check-clock-in'
import { followLink, keptLink } from './deep-links'
import { missingLanguage, prepareStore } from './prepare-store'
import { signingIn } from './signing-in'

/**
 * The start-up runs at every sign-in. It finds out who the associate is, whether they are clocked in, and what their
 * store, language and menu are. Only the newest start-up may change the app's state, because an older one belongs to
 * a former associate. `newest` is its number.
 */
let newest = 0
let isUnderWay = true
const layout: LayoutInfo = { menus: [] }
/** The associate who is signed in, at one store. A new token changes neither. */
let signedIn: { record: UserDetails; hasLanguage: boolean } | undefined
/**
 * The "Exit" that is under way. It passes the landing page, which must not begin a start-up for an associate who is
 * leaving. The clock-in message may ask to exit as well, and then joins this one.
 */
let leaving: Promise<boolean> | undefined
/** While an associate signs in or out, a link has to wait for the associate who stays. */
const isLinkEarly = () => isUnderWay || !!leaving || user.isLeaving()
/** Why the start-up failed. The landing page shows it, and offers a new try. */
const trouble = ref<Trouble>()
/** Ends the wait for the device's answer, when another associate has signed in or the current one has left. */
let stopWaiting = () => {}

export const startUp = {
  trouble,

  /** Called once when the app starts. Listens for other associates, and for links from other apps. */
  listen() {
    on('USER_CHANGED', letIn)
    on('swappedFromParentApp', (link) => {
      if (isLinkEarly()) return
      // On the item screen, an associate who comes from another app can still open the side menu.
      const { navToState } = link.dataFromParentApp.parentAppData
      if (navToState === 'item-lookup') leftFor.itemScreen.leave(true)
      followLink(link, layout)
    })
  },

  /** Called on every visit of the landing page. Begins the start-up unless one has succeeded. */
  async landingPageEntered() {
    if (leaving) return
    if (appCache().get('started')) {
      completeLanguage().catch((error) => console.error('the store’s language is still missing', error))
      return completeMenus()
    }
    const isOver = begin()
    hardwareKey.startHandlingHardwareKeys()
    try {
      await deviceTells(user.init())
      if (!user.getUser().userid) throw new Error('the device names no associate')
    } catch (error) {
      console.error('nobody could be signed in', error)
      const reason = lackedForSignOn() ? 'noSignOn' : 'nobodySignedIn'
      if (!isOver()) giveUp(wasCancelled(error) ? 'startCancelled' : reason)
      return
    }
    if (!isOver()) void signIn()
  },

  /** After a sign-out, the app has started and only lacks the next associate. */
  tryAgain: () => (appCache().get('started') ? takeNext() : startUp.landingPageEntered()),
}

function begin() {
  const mine = ++newest
  isUnderWay = true
  trouble.value = undefined
  return () => mine !== newest
}

function letIn() {
  if (user.getUser() !== signedIn?.record) leaveToNextUser()
  if (user.getUser().userid) void signIn()
  else trouble.value = 'nobodySignedIn'
}

/** Removes everything of the former associate. */
function leaveToNextUser() {
  begin()
  stopWaiting()
  signedIn = undefined
  CheckClockInService.stop()
  $oruLoading.hide()
  void endScreens()
  $userSettings.set('BkrmToolDeptListInstructionShown', undefined)
  Object.assign(layout, { menus: [], user: user.getUser() })
  broadcast('appLoaded', layout)
}

async function endScreens() {
  await screens.go('landingPage', {}, { unasked: true })
  // Dialogs close last. Their screens are gone by then, and can't open another screen in response.
  closeLayers()
  // A closing screen may still show a message, which is removed afterwards.
  await nextTick()
  $kvToastr.remove()
}

async function signIn() {
  const isOver = begin()
  const record = user.getUser()
  if (signedIn?.record !== record) signedIn = { record, hasLanguage: false }
  const own = signedIn
  void signingIn.userInitialize()
  const learnt = await CheckClockInService.start({ isOver, exit: exitHalyard })
  if (isOver() || !learnt) return
  if (typeof learnt === 'string') return giveUp(learnt)
  try {
    await prepareStore(learnt, { isOver, keepsLanguage: own.hasLanguage })
    if (isOver()) return
    own.hasLanguage = true
    buildMenus()
  } catch (error) {
    console.error('the configuration could not be used', error)
    if (!isOver()) giveUp('errLoadApplication')
  }
}

/** Ends a failed start-up. The next visit of the landing page tries again. */
function giveUp(reason: Trouble) {
  $oruLoading.hide()
  appCache().remove('started')
  trouble.value = reason
  // An associate who was already at work continues with the former configuration.
  isUnderWay = !layout.menus.length
  followKeptLink()
  if (isUnderWay && reason === 'errLoadApplication') CheckClockInService.tellLoadFailure(exitHalyard)
}

/**
 * The menus have an entry for the annual inventory while there is one. It may begin or end during the day, or its state
 * could not be read at first.
 */
async function completeMenus() {
  const asked = newest
  const state = annualInventory()?.isError ? await findInventory().catch(() => undefined) : annualInventory()
  if (asked !== newest || !state) return
  rememberInventory(state)
  const isOffered = layout.menus.some((entry) => entry.state === 'startAnnualAudit')
  if (isOffered !== state.isStoreInAnnualInventory) buildMenus()
}

/** The texts of the store's language may have been lost at the sign-in. */
async function completeLanguage() {
  const asked = newest
  const language = missingLanguage()
  if (!language) return
  await loadLanguage(language)
  // Other screens look up their texts only once, so the language stays while one is open.
  if (asked !== newest || !isAtHome() || !missingLanguage()) return
  await useLanguage(language)
  buildMenus()
}

function buildMenus() {
  const { domain } = user.getUser()
  Object.assign(layout, {
    menus: menus.getMenus(appScope.isKorvoOrTallis, user.getUser()) ?? [],
    user: user.getUser(),
    showChange: domain.toUpperCase() === 'HOMEOFFICE',
    title: text('landingPageTitle'),
  })
  isUnderWay = false
  followKeptLink()
  appCache().add('started', true)
  broadcast('appLoaded', layout)
}

/** Follows a link that came while an associate was signing in or out. */
function followKeptLink() {
  const link = keptLink()
  if (link && !isLinkEarly()) followLink(link, layout)
}

/**
 * Leaves the app, or signs the associate out and starts again for the next one. Resolves to true if they have left.
 */
export async function exitHalyard(): Promise<boolean> {
  if (!isHalyard() && !signOnPlugin()) {
    console.log('We are in chrome')
    return true
  }
  if (leaving) return leaving
  leaving = leave()
  const hasGone = await leaving
  leaving = undefined
  if (hasGone) return true
  if (isAtHome()) void startUp.landingPageEntered()
  followKeptLink()
  return false
}

const isAtHome = () => screens.front?.state === 'landingPage'

async function leave() {
  const former = signedIn
  const isReplaced = () => signedIn !== former || user.isLeaving()
  await $oruLoading.whenChanged()
  // The screen in front may refuse to close. If another associate has signed in meanwhile, nobody must be signed out.
  const isLeft = !isReplaced() && (await screens.go('landingPage')) && isAtHome()
  if (isLeft) await giveBack()
  if (isReplaced()) return true
  if (!isLeft) return false
  if (!isHalyard()) return signOut()
  storage.removeFromHost('halyardAppResult', 'halyardAppStartupData', 'halyardAppStateHistory')
  return triggerHalyard('exit')
}

/**
 * Resolves to true if the device has signed the associate out. If the associate cancels and the device signs out
 * later, the event "USER_CHANGED" reports it.
 */
async function signOut(): Promise<boolean> {
  try {
    await deviceTells(user.signOut())
    return true
  } catch (failure) {
    console.error('the associate could not be signed out', failure)
    $kvToastr.error(text('errSignOut'), 5000)
    return false
  }
}

const takeNext = () =>
  deviceTells(user.takeNext()).catch((failure) => console.error('still nobody is signed in', failure))

/**
 * Waits for the device's answer, which may never come. The associate can cancel, and the wait also ends when another
 * associate signs in.
 */
function deviceTells(answer: Promise<unknown>) {
  const change = new Promise<void>((resolve) => (stopWaiting = resolve))
  return $oruLoading.during($kvServiceManager.orCancelled(Promise.race([answer, change])))
}
