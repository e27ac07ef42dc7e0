import { reactive, watch } from 'vue'
import { appCache, forgetStore } from '@/ORU_Mobile/core/app-cache'
import { appScope, type Banner } from '@/ORU_Mobile/core/app-scope'
import { broadcast } from '@/ORU_Mobile/core/events'
import { isHalyard, triggerHalyard } from '@/ORU_Mobile/core/helpers'
import { text, type TextKey } from '@/ORU_Mobile/core/text'
import { wasCancelled } from '@/ORU_SOAPClient/service-error'
import { AssociateServicesPublic } from '@/ORU_SOAPClient/services/associate.service.public'
import { StoreServicesPublic } from '@/ORU_SOAPClient/services/store.service.public'
import type { SsoUser } from '@/plugins/kv-sso'
import { settings } from '@/settings'
import { $kvBasicPopup } from '../basic-popup/kv-basic-popup'

export interface UserTypeEntry {
  userType: string
}

/** The signed-in associate. There is one record for the run, shared by all who hold it. */
export interface UserDetails {
  userid: string
  /** The store language code, such as "101". */
  language: string
  /** The language of the screens. */
  languageCode?: string
  siteType: string
  site: string
  country: string
  password: string
  token: string
  domain: string
  deviceId: string
  firstName: string
  lastName: string
  jobCode?: UserTypeEntry[]
  /** The site that a parent app named in its link. */
  siteId?: string
}

/** What the host container tells of the signed-in user. */
export interface HostUserInfo {
  USER_ID: string
  USER_PASSWORD: string
  authParam_SiteId: string
  authParam_Country: string
  authParam_Format?: string
  authParam_Language?: string
}

interface DeviceLocation {
  store: string
  country: string
}

/** By division number. */
const banners: Record<string, Banner> = { 1: 'Korvo', 18: 'Tallis' }

const LAST_PLACE = 'deviceLocation'
let lastPlace = appCache().localStorage().getStorage<DeviceLocation>(LAST_PLACE) ?? undefined

const details: UserDetails = reactive({
  userid: 'xyz',
  language: '101',
  languageCode: undefined,
  siteType: 'Store',
  site: lastPlace?.store ?? '',
  country: lastPlace?.country ?? 'US',
  password: '',
  token: '',
  domain: 'HOMEOFFICE',
  deviceId: '',
  firstName: '',
  lastName: '',
  jobCode: undefined,
})

let hostAnswered: (user: UserDetails) => void = () => {}

document.addEventListener('userChanged', (event) => {
  user.updateUser((event as Event & { newUser: SsoUser }).newUser)
  broadcast('USER_CHANGED')
})

export const user = {
  /** Fills the record from whoever knows the user: the host, the sign-on plugin or, in development, a file. */
  async init(): Promise<UserDetails> {
    if (isHalyard()) {
      const answer = new Promise<UserDetails>((resolve) => (hostAnswered = resolve))
      triggerHalyard('getUserInfo')
      return answer
    }
    if (window.kvSSO) user.updateUser(await window.kvSSO.getUser())
    else take(await developmentUser())
    return details
  },

  /** The host's answer. */
  setUserDetails(info: HostUserInfo) {
    take({
      userid: info.USER_ID,
      password: info.USER_PASSWORD,
      site: info.authParam_SiteId,
      country: info.authParam_Country,
      domain: info.authParam_Format?.toUpperCase() ?? '',
      languageCode: info.authParam_Language || 'en_US',
    })
    hostAnswered(details)
  },

  getUser(): UserDetails {
    details.siteType = appScope.isKorvoOrTallis === 'Tallis' ? 'Club' : 'Store'
    return details
  },

  /** Whoever is signed in now, also once somebody else is: only they can end what they have begun. */
  remember(): () => UserDetails {
    const associate = { ...user.getUser() }
    const isStillThere = () =>
      (['userid', 'site', 'country'] as const).every((name) => associate[name] === details[name])
    return () => (isStillThere() ? user.getUser() : associate)
  },

  /** Settles the market, and inside the host gets the user's token. */
  async userInitialize(): Promise<void> {
    appScope.international = !['US', 'PR'].includes(details.country)
    if (!isHalyard()) return
    const { userid } = details
    try {
      const reply = await AssociateServicesPublic.Authenticate({ user: user.getUser() })
      const { userAuthResponse } = reply.data ?? reply
      // Another user may have come meanwhile.
      if (details.userid === userid) details.token = userAuthResponse?.responseMessage?.Token ?? ''
    } catch (failure) {
      if (wasCancelled(failure)) return
      if (await isPersonalDevice()) tellAndExit('authFailure', 'authFailureMsg')
    }
  },

  updateUser(next: SsoUser) {
    const site = String(next.siteId || details.site)
    const country = next.countryCode || details.country
    rememberPlace({ store: site, country })
    take({
      jobCode: undefined,
      userid: next.userId ?? next.userid ?? '',
      site,
      country,
      domain: next.domain ?? '',
      token: next.token ?? '',
      languageCode: 'en_US',
      ...(next.language && { language: next.language }),
    })
  },

  /** Signs the user out and takes the next one. Without a next user nobody stays signed in. */
  async signOut(): Promise<UserDetails | SsoUser> {
    const sso = window.kvSSO
    if (!sso) return details
    // A device may answer by the callbacks or by the promise alone.
    await new Promise((resolve, reject) => sso.signOutUser(resolve, reject)?.then(resolve, reject))
    change({ userid: '', token: '', password: '', jobCode: undefined })
    return user.takeNext()
  },

  async takeNext(): Promise<SsoUser> {
    const next = await window.kvSSO!.getUser()
    if (!next?.token) return Promise.reject()
    user.updateUser(next)
    return next
  },

  setUserLanguage(language: string, languageCode: string | undefined) {
    change({ language, languageCode })
  },

  setUserJobCode() {
    details.jobCode = [{ userType: 'MANAGER' }]
  },

  async getUserJobCode(application: string): Promise<void> {
    const { userid } = details
    const { AisleLocationServicesPublic } =
      await import('@/ORU_SOAPClient/services/aisleLocation.service.public')
    const reply = await AisleLocationServicesPublic.ALValidateUserJobCode({
      user: user.getUser(),
      application,
    })
    // Another user may have come meanwhile.
    if (details.userid === userid) details.jobCode = [reply.userTypeList ?? []].flat()
  },

  /** Takes the banner from the store's configuration. */
  async isKorvoOrTallis(): Promise<void> {
    try {
      const { appVersion } = appScope
      const reply = await StoreServicesPublic.AppConfig({ user: user.getUser(), appVersion, internal: true })
      const banner = banners[reply.storeConfig.divisionNbr]
      if (!banner) return
      appScope.isKorvoOrTallis = banner
      appCache().add('isTallis', banner === 'Tallis')
    } catch (failure) {
      if (!wasCancelled(failure)) tellAndExit('configFailure', 'configFailureMsg')
      throw failure
    }
  },

  /** The number by which the backroom tool knows the associate's market. */
  bkToolUser(): number {
    if (appScope.isKorvoOrTallis === 'Tallis') return 10
    appScope.international = details.country !== 'US'
    return appScope.international ? 1 : 7
  },

  exitApp() {
    if (isHalyard()) triggerHalyard('exit')
    else window.alert('Exiting')
  },
}

/** At sign-in, the store's configuration has yet to tell. */
const isPersonalDevice = async () =>
  appScope.isBYOD ?? new Promise((resolve) => watch(() => appScope.isBYOD, resolve, { once: true }))

/** Whoever is still there, with a new token, goes on reading the language that they read. */
function take(next: Partial<UserDetails>) {
  const { userid, site, country, language, languageCode } = details
  change(next)
  const isSame = userid === details.userid && site === details.site && country === details.country
  if (isSame) change({ language, languageCode })
}

/** What is remembered of a store goes with it. */
function change(changes: Partial<UserDetails>) {
  const { site, country } = details
  Object.assign(details, changes)
  if (details.site !== site || details.country !== country) forgetStore()
}

function rememberPlace(place: DeviceLocation) {
  if (lastPlace?.store === place.store && lastPlace.country === place.country) return
  lastPlace = place
  appCache().localStorage().setStorage(LAST_PLACE, JSON.stringify(place))
}

/** Only builds made for development take a user from a file. */
async function developmentUser(): Promise<Partial<UserDetails>> {
  if (!settings.developmentUser) throw new Error('nobody is signed in')
  const reply = await fetch(settings.developmentUser)
  if (!reply.ok) throw new Error(`no development user: ${reply.status}`)
  return (await reply.json()).user
}

function tellAndExit(title: TextKey, msg: TextKey) {
  $kvBasicPopup.show({ title: text(title), msg: text(msg), onTap: user.exitApp })
}
