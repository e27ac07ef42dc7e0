import { nextTick, ref } from 'vue'
import { wasCancelled } from '@/back-end/service-error'
import { appCache } from '@/core/app-cache'
import { appScope } from '@/core/app-scope'
import { hardwareKey } from '@/core/device/hardware-key'
import { isHalyard, triggerHalyard } from '@/core/device/host-container'
import { native } from '@/core/device/native'
import { broadcast, on } from '@/core/events'
import { giveBack } from '@/core/hand-over'
import { closeLayers } from '@/core/overlays/layers'
import { $oruLoading } from '@/core/overlays/loading'
import { $kvToastr } from '@/core/overlays/toastr'
import { $kvServiceManager } from '@/core/requests-under-way'
import { screens } from '@/core/screens/screens'
import { text } from '@/core/text'
import { user, type UserDetails } from '@/core/user'
import { $userSettings } from '@/core/user-settings'
import { menus } from '@/shared/menus'
import type { LayoutInfo } from '../layout/layout.controller'
import { CheckClockInService, type Trouble } from './check-clock-in'
import { followLink, type ParentAppStartData } from './deep-links'
import { prepareStore } from './prepare-store'
import { signingIn } from './signing-in'

/**
 * What happens at every sign-in: who is it, are they clocked in, what is their store, in which language
 * do they read, and what does their menu hold. Only the newest start-up may write: what an older one
 * still learns belongs to a former user.
 */
let newest = 0
let isUnderWay = true
const layout: LayoutInfo = { menus: [] }
/** One associate at one store. A renewed token changes neither. */
let signedIn: { record: UserDetails; hasLanguage: boolean } | undefined
/**
 * An "Exit" under way. It leads by the landing page, which must not start anything for an associate who leaves. The word
 * to clock in may ask for another one meanwhile: both are one.
 */
let leaving: Promise<boolean> | undefined
/** While an associate comes or goes, a link is kept for the one who works on. */
const isLinkEarly = () => isUnderWay || !!leaving || user.isLeaving()
/** Said on the landing page, with another try. */
const trouble = ref<Trouble>()
/** Ends the wait for the device's answer, which is not needed any more once another associate has come or gone. */
let stopWaiting = () => {}

export const startUp = {
  trouble,

  /** Once for the run: other users, and links that arrive while the app runs. */
  listen() {
    on('USER_CHANGED', letIn)
    on('swappedFromParentApp', (link) => {
      if (isLinkEarly()) return
      // The item screen keeps the side menu at hand for an associate who comes from another app.
      const { navToState } = link.dataFromParentApp.parentAppData
      if (navToState === 'item-lookup') appCache().add('appSwapIntoItemLookup', true)
      followLink(link, layout)
    })
  },

  /** On every visit of the landing page. The start-up runs until one has come to its end. */
  async landingPageEntered() {
    storeDeviceDetails()
    if (leaving || appCache().get('started')) return
    const isOver = begin()
    hardwareKey.startHandlingHardwareKeys()
    try {
      await deviceTells(user.init())
    } catch (error) {
      console.error('nobody could be signed in', error)
      if (!isOver()) giveUp(wasCancelled(error) ? 'startCancelled' : 'errLoadApplication')
      return
    }
    if (!isOver()) void signIn()
  },

  tryAgain: () => (trouble.value === 'nobodySignedIn' ? takeNext() : startUp.landingPageEntered()),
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

/** Nothing of one associate's work is left for the next one. */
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
  // Dialogs close last: what a screen does then no longer moves the one in front.
  closeLayers()
  // A screen may still say how its work ended when it ends itself.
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

/** The next visit of the landing page, too, tries again. */
function giveUp(reason: Trouble) {
  $oruLoading.hide()
  appCache().remove('started')
  trouble.value = reason
  // Who was at work goes on with what the store was before.
  isUnderWay = !layout.menus.length
  followKeptLink()
  if (isUnderWay && reason === 'errLoadApplication') CheckClockInService.tellLoadFailure(exitHalyard)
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

/** Follows the link that came while an associate was coming or going. */
function followKeptLink() {
  const link = appCache().get<ParentAppStartData>('parentAppData')
  if (link && !isLinkEarly()) followLink(link, layout)
}

/** Leaves the app, or signs out and starts again for the next user. Tells whether the associate has gone. */
export async function exitHalyard(): Promise<boolean> {
  if (!isHalyard() && !window.kvSSO) {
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
  // The screen in front may hold the associate back, but nobody who has come meanwhile is led out.
  const isLeft = !isReplaced() && (await screens.go('landingPage')) && isAtHome()
  if (isLeft) await giveBack()
  if (isReplaced()) return true
  if (!isLeft) return false
  if (!isHalyard()) return signOut()
  for (const storage of [window.sessionStorage, window.localStorage]) {
    for (const key of ['halyardAppResult', 'halyardAppStartupData', 'halyardAppStateHistory'])
      storage.removeItem(key)
  }
  triggerHalyard('exit')
  return true
}

/** Tells whether the device has signed the associate out. If it does so after they gave up, "USER_CHANGED" tells. */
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

/** The device may never tell who is there: the associate can give up, and somebody may come in without its answer. */
function deviceTells(answer: Promise<unknown>) {
  const change = new Promise<void>((resolve) => (stopWaiting = resolve))
  return $oruLoading.during($kvServiceManager.orCancelled(Promise.race([answer, change])))
}

function storeDeviceDetails() {
  const device = native()?.device
  if (device) appCache().add('deviceDetails', { ...device })
}
