import { reactive, shallowRef } from 'vue'
import { appCache, forgetStore } from './app-cache'
import { appScope } from './app-scope'
import { isHalyard, triggerHalyard } from './device/host-container'
import { readySignOnPlugin, signOnPlugin, type SsoUser } from './device/kv-sso'
import { broadcast } from './events'
import { endWork } from './hand-over'
import { settings } from './settings'

export interface UserTypeEntry {
  userType: string
}

/**
 * An associate at a store. The whole app shares one record of the signed-in associate. The next associate gets a new
 * record, so work that still holds the old record goes on in the former associate's name.
 */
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

/** What the host container tells about the signed-in user. */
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

const LAST_PLACE = 'deviceLocation'
let lastPlace = appCache().localStorage().getStorage<DeviceLocation>(LAST_PLACE) ?? undefined

const signedIn = shallowRef<UserDetails>(
  reactive({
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
  }),
)

/** The associate who comes next, while the work of the signed-in one is being finished. A later one replaces them. */
let announced: Partial<UserDetails> | undefined
/** Settles when the work of the signed-in associate has been finished. */
let ending: Promise<void> | undefined

/** Set while `init` waits for the host container. */
let hostAnswered: ((user: UserDetails) => void) | undefined

document.addEventListener('userChanged', async (event) => {
  await user.updateUser((event as Event & { newUser: SsoUser }).newUser)
  broadcast('USER_CHANGED')
})

export const user = {
  /** Finds out who is signed in: from the host container, the sign-on plugin or, in development, a file. */
  async init(): Promise<UserDetails> {
    if (isHalyard()) {
      const answer = new Promise<UserDetails>((resolve) => (hostAnswered = resolve))
      if (triggerHalyard('getUserInfo')) return answer
      hostAnswered = undefined
      throw new Error('the host container can’t be asked who is signed in')
    }
    const plugin = await readySignOnPlugin()
    if (plugin) await user.updateUser(await plugin.getUser())
    else await take(await developmentUser())
    return signedIn.value
  },

  /** The host container calls this to answer "getUserInfo", or unasked when another associate has signed in there. */
  async setUserDetails(info: HostUserInfo) {
    const former = signedIn.value
    await take({
      userid: String(info.USER_ID ?? ''),
      password: info.USER_PASSWORD,
      site: String(info.authParam_SiteId ?? ''),
      country: info.authParam_Country,
      domain: info.authParam_Format?.toUpperCase() ?? '',
      languageCode: info.authParam_Language || 'en_US',
    })
    if (hostAnswered) hostAnswered(signedIn.value)
    else if (signedIn.value !== former) broadcast('USER_CHANGED')
    hostAnswered = undefined
  },

  getUser(): UserDetails {
    const details = signedIn.value
    details.siteType = appScope.isKorvoOrTallis === 'Tallis' ? 'Club' : 'Store'
    return details
  },

  /** Takes the user that the device names. Another associate is signed in once the former one's work is finished. */
  async updateUser(next: SsoUser) {
    const site = String(next.siteId || signedIn.value.site)
    const country = next.countryCode || signedIn.value.country
    rememberPlace({ store: site, country })
    await take({
      userid: String(next.userId ?? next.userid ?? ''),
      site,
      country,
      domain: next.domain ?? '',
      token: next.token ?? '',
      languageCode: 'en_US',
      ...(next.language && { language: next.language }),
    })
  },

  /** Takes a renewed token from the device. If another associate is signed in there, the app signs them in, too. */
  async askDevice() {
    const former = signedIn.value
    const present = await signOnPlugin()?.getUser()
    if (!present || announced || signedIn.value !== former) return
    // This must not wait for another associate to be signed in: that happens only after the current work has ended.
    void user.updateUser(present).then(() => signedIn.value === former || broadcast('USER_CHANGED'))
  },

  /** Signs the associate out and the next one in. If there is no next one, nobody is signed in. */
  async signOut(): Promise<UserDetails | SsoUser> {
    const sso = signOnPlugin()
    if (!sso) return signedIn.value
    const leaving = signedIn.value
    // Some devices call one of the callbacks, others only settle the promise.
    await new Promise((resolve, reject) => sso.signOutUser(resolve, reject)?.then(resolve, reject))
    // Another associate may have signed in before the device answered.
    if (signedIn.value === leaving) {
      await take({ userid: '', token: '', password: '' })
      broadcast('USER_CHANGED')
    }
    return user.takeNext()
  },

  async takeNext(): Promise<SsoUser> {
    const next = await signOnPlugin()!.getUser()
    if (!next?.token) return Promise.reject()
    await user.updateUser(next)
    broadcast('USER_CHANGED')
    return next
  },

  /** Whether this associate is signed in, and no other one is about to take over. */
  isSignedIn: (userid: string) => userid === signedIn.value.userid && !announced,

  /**
   * Whether the signed-in associate has this role. This decides only what the screens offer: in stores, everybody is a
   * manager (see `setUserJobCode`), and in clubs the back end tells the role when Aisle Location opens.
   */
  hasRole: (role: 'associate' | 'teamlead' | 'manager') =>
    !!signedIn.value.jobCode?.some(({ userType }) => userType.toLowerCase() === role),

  /** Whether another associate is about to take over, while the work of the signed-in one is being finished. */
  isLeaving: () => !!announced,

  setUserLanguage(language: string, languageCode: string | undefined) {
    Object.assign(signedIn.value, { language, languageCode })
  },

  /** Makes everybody a manager, because stores have no job codes. Don't guard anything with it. */
  setUserJobCode() {
    signedIn.value.jobCode = [{ userType: 'MANAGER' }]
  },
}

async function take(next: Partial<UserDetails>) {
  const former = signedIn.value
  // It is the same associate with a renewed token. They keep their roles and the language that they have chosen.
  const { language, languageCode } = former
  if (!announced && isThere(next)) return void Object.assign(former, next, { language, languageCode })
  announced = next
  ending ??= endWork()
  if (ending) await ending
  ending = undefined
  if (announced !== next) return
  announced = undefined
  forgetStore()
  signedIn.value = reactive({ ...former, token: '', jobCode: undefined, ...next })
}

/**
 * For work that does not hold up the next associate, such as a print. Settles with the work. If another associate has
 * signed in meanwhile it never settles, so that they are not told about it.
 */
export function untilHandedOver<T>(work: Promise<T>): Promise<T> {
  const beginner = signedIn.value
  const isThere = () => signedIn.value === beginner
  return new Promise((resolve, reject) =>
    work.then(
      (outcome) => isThere() && resolve(outcome),
      (failure) => isThere() && reject(failure),
    ),
  )
}

function isThere(one: Partial<UserDetails>) {
  const { userid, site, country } = signedIn.value
  const wanted = { userid, site, country, ...one }
  return wanted.userid === userid && wanted.site === site && wanted.country === country
}

function rememberPlace(place: DeviceLocation) {
  if (lastPlace?.store === place.store && lastPlace.country === place.country) return
  lastPlace = place
  appCache().localStorage().setStorage(LAST_PLACE, JSON.stringify(place))
}

/** Reads the user from a file. Only builds for development have one. */
async function developmentUser(): Promise<Partial<UserDetails>> {
  if (!settings.developmentUser) throw new Error('nobody is signed in')
  const reply = await fetch(settings.developmentUser)
  if (!reply.ok) throw new Error(`no development user: ${reply.status}`)
  return (await reply.json()).user
}
