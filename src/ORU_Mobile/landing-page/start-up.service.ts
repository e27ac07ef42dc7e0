import { hardwareKey } from '@/ORU_Widgets_Components/components/peripheral/hardwareKey'
import { $userSettings } from '@/ORU_Widgets_Components/components/user/user-settings.service'
import { user } from '@/ORU_Widgets_Components/components/user/user'
import { AnnualAuditServicesPublic } from '@/ORU_SOAPClient/services/annualAudit.service.public'
import type { AppConfigResult } from '@/ORU_SOAPClient/adapters/store-adapter.service.public'
import { native } from '@/plugins/native'
import { appCache } from '../core/app-cache'
import { appScope } from '../core/app-scope'
import { broadcast, on } from '../core/events'
import { isHalyard, triggerHalyard } from '../core/helpers'
import { closeLayers } from '../core/overlays/layers'
import { screens } from '../core/screens/screens'
import { text, useLanguage } from '../core/text'
import type { LayoutInfo } from '../layout/layout.controller'
import { menus } from '../layout/menus'
import { LangSettings } from '../settings/language-settings.constant'
import { CheckClockInService } from '../services/check-clock-in.service'
import { getMandatoryExpirationItems } from '../services/expiry-map'
import { $oruLoading } from '../services/custom-loading.service'
import { $storeLocationUtil } from '../services/store-location.service'
import { appConfig, hasFeature, type AnnualInventoryState, type AppConfigRecord } from './app-config'
import { followLink, type ParentAppStartData } from './deep-links'

/**
 * What happens at every sign-in: who is it, are they clocked in, what is their store, in which language
 * do they read, and what does their menu hold. Only the newest start-up may write: what an older one
 * still learns belongs to a former user.
 */
let newest = 0
/** A link waits for the end of a start-up. */
let isUnderWay = true
const layout: LayoutInfo = { menus: [] }
/** For whom, and for which store, the last start-up ran. */
let signedIn: string

export const startUp = {
  /** Once for the run: other users, and links that arrive while the app runs. */
  listen() {
    on('USER_CHANGED', () => {
      if (whoIsThere() !== signedIn) leaveToNextUser()
      if (user.getUser().userid) signIn()
    })
    on('swappedFromParentApp', (link) => {
      if (isUnderWay) return
      // The item screen keeps the side menu at hand for an associate who comes from another app.
      const { navToState } = link.dataFromParentApp.parentAppData
      if (navToState === 'item-lookup') appCache().add('appSwapIntoItemLookup', true)
      followLink(link, layout)
    })
  },

  /** On every visit of the landing page. The start-up runs until one has come to its end. */
  async landingPageEntered() {
    storeDeviceDetails()
    if (appCache().get('started')) return
    const mine = begin()
    hardwareKey.startHandlingHardwareKeys()
    try {
      await user.init()
    } catch (error) {
      console.error('nobody could be signed in', error)
      if (mine === newest) giveUp()
      return
    }
    if (mine === newest) signIn()
  },
}

function begin() {
  isUnderWay = true
  return ++newest
}

function whoIsThere() {
  const { userid, site, country } = user.getUser()
  return [userid, site, country].join(' ')
}

/** Nothing of one associate's work is left for the next one. */
function leaveToNextUser() {
  CheckClockInService.stop()
  $oruLoading.hide()
  // Dialogs close last: what a screen does then no longer moves the one in front.
  void screens.go('landingPage', {}, { unasked: true }).then(closeLayers)
  layout.menus = []
  broadcast('appLoaded', layout)
}

function signIn() {
  const mine = begin()
  const isNewest = () => mine === newest
  signedIn = whoIsThere()
  void user.userInitialize()
  CheckClockInService.start(
    (config) => void prepare(config, isNewest),
    () => {
      if (isNewest()) isUnderWay = false
    },
  )
}

async function prepare(config: AppConfigResult, isNewest: () => boolean) {
  if (!isNewest()) return
  try {
    if (String(config.error?.success).toLowerCase() !== 'true') throw new Error('the store has none')
    applyConfiguration(config)
    await learnOfInventory(isNewest)
    if (!isNewest()) return
    await speakTheLanguage()
    if (isNewest()) buildMenus()
  } catch (error) {
    console.error('the configuration could not be used', error)
    if (isNewest()) giveUp()
  }
}

function giveUp() {
  $oruLoading.hide()
  CheckClockInService.tellLoadFailure()
}

function applyConfiguration({ AppLogLevel, storeConfig, features, appFeatureConfig }: AppConfigResult) {
  const isKorvo = Number(storeConfig.divisionNbr) === 1
  const { configuration } = appFeatureConfig?.configArray ?? {}
  const record: AppConfigRecord = {
    LogLevel: AppLogLevel,
    businessType: storeConfig.businessType,
    divisionNbr: storeConfig.divisionNbr,
    purpose: storeConfig.purpose,
    storeType: storeConfig.storeType,
    features: features.filter(({ configName }) => configName.includes('BYOD') === !!appScope.isBYOD),
    language: storeConfig.language,
    appFeatureConfig: { configuration: configuration ? [configuration].flat() : [] },
  }
  appScope.isKorvoOrTallis = isKorvo ? 'Korvo' : 'Tallis'
  const { code } = record.language
  user.setUserLanguage(code, LangSettings.languageCode[code])
  appCache().add('AppConfig', record)
  appCache().add('isTallis', !isKorvo)
  if (isKorvo) user.setUserJobCode()
  else getMandatoryExpirationItems()
}

const noAudit: AnnualInventoryState = { isStoreInAnnualInventory: false, isError: false }
const unknownStatus: AnnualInventoryState = {
  isStoreInAnnualInventory: false,
  isAnnualInventoryPrecountEnabled: false,
  isError: true,
}

async function learnOfInventory(isNewest: () => boolean) {
  if (!hasFeature('@UA-INV-AUD')) {
    appCache().add('AnnualInventoryStatus', noAudit)
    return
  }
  $oruLoading.showOverlay()
  const state = (await askForInventory().catch(() => unknownStatus)) ?? noAudit
  if (!isNewest()) return
  $oruLoading.hide()
  appCache().add('AnnualInventoryStatus', state)
  appCache().add('invAuditId', state.id)
  if (state.isStoreInAnnualInventory) void $storeLocationUtil.getSFBRSGLN()
}

async function askForInventory(): Promise<AnnualInventoryState | undefined> {
  const { audit = [] } = await AnnualAuditServicesPublic.GetAnnualInventoryStatus({ user: user.getUser() })
  const running = audit.find(({ status }) => status === 'INITIAL' || status === 'INPROGRESS')
  if (!running) return
  return {
    ...running,
    isStoreInAnnualInventory: true,
    ...(running.status === 'INITIAL' && { isAnnualInventoryPrecountEnabled: true }),
  }
}

async function speakTheLanguage() {
  const inJapan = user.getUser().country.toUpperCase() === 'JP'
  const ofStore = LangSettings.languageCode[appConfig()?.language.code ?? '']
  try {
    await useLanguage(inJapan ? LangSettings.country.JP.defLang : (ofStore ?? 'en'))
  } catch (error) {
    console.error('the texts of the store’s language could not be loaded', error)
  }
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
  const link = appCache().get<ParentAppStartData>('parentAppData')
  if (link) followLink(link, layout)
  appCache().add('started', true)
  broadcast('appLoaded', layout)
}

/** Leaves the app, or signs out and starts again for the next user. */
export function exitHalyard() {
  if (isHalyard()) {
    for (const storage of [window.sessionStorage, window.localStorage]) {
      for (const key of ['halyardAppResult', 'halyardAppStartupData', 'halyardAppStateHistory'])
        storage.removeItem(key)
    }
    triggerHalyard('exit')
  } else if (window.kvSSO) {
    void signOut()
  } else {
    console.log('We are in chrome')
  }
}

async function signOut() {
  const mine = begin()
  leaveToNextUser()
  appCache().remove('filterSelection')
  $userSettings.set('BkrmToolDeptListInstructionShown', undefined)
  try {
    await user.signOut()
  } catch (error) {
    console.error('no next user', error)
    return
  }
  if (mine === newest) signIn()
}

function storeDeviceDetails() {
  const device = native()?.device
  if (device) appCache().add('deviceDetails', { ...device })
}
