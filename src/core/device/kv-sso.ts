import { command, type Failure, type Success } from './command'
import { fireDocumentEvent, onDeviceReady } from './native'

const compared = ['userId', 'siteId', 'token', 'domain', 'subDomain', 'countryCode'] as const

export interface SsoUser {
  userId?: string
  userid?: string
  siteId?: string | number
  token?: string
  domain?: string
  subDomain?: string
  countryCode?: string
  /** The store language code. */
  language?: string
  /** The fields that have changed since the last call of `getUser`. */
  changedFields?: string[]
}

const SERVICE = 'KV-SSO'
const alone = (own: unknown) => [own]

/** The user that the last call of `getUser` returned. */
let currentUser: SsoUser = {}

/**
 * Single sign-on, for devices on which the app runs standalone. If another user is signed in when the app comes back to
 * the front, the document event "userChanged" is fired.
 */
export const kvSSO = {
  getUser(success?: Success<SsoUser>, error?: Failure): Promise<SsoUser> {
    const outcome = command<SsoUser>(SERVICE, 'getUser', [], alone).then(noteChanges)
    if (success || error) outcome.then(success, error)
    return outcome
  },

  signOutUser: (...given: [success?: Success<unknown>, error?: Failure]) =>
    command<unknown>(SERVICE, 'signOutUser', given, alone),
}

declare global {
  interface Window {
    /** Only set if the device has the plugin. */
    kvSSO?: typeof kvSSO
  }
}

export function watchForOtherUsers() {
  onDeviceReady(() => document.addEventListener('resume', checkUser))
}

async function checkUser() {
  try {
    const newUser = await kvSSO.getUser()
    if (newUser.changedFields!.length) fireDocumentEvent('userChanged', { newUser })
  } catch (error) {
    console.error('error while getting user', error)
  }
}

function noteChanges(user: SsoUser): SsoUser {
  user.changedFields = compared.filter((field) => user[field] !== currentUser[field])
  currentUser = user
  return user
}
