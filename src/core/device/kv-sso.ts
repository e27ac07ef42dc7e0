import { command, type Failure, type Success } from './command'
import { isHalyard } from './host-container'
import { fireDocumentEvent, native, onDeviceReady, untilChannelReady, untilDeviceReady } from './native'
import { userAgent } from './web-view'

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

/** The device's own plugin, if the container has published one, else the one above. */
export const signOnPlugin = () => window.kvSSO

/**
 * Waits until the plugin can answer: a question that comes too early may fail, or get no answer. The container may
 * publish a plugin of its own as late as with the others.
 */
export async function readySignOnPlugin() {
  await untilChannelReady()
  if (!signOnPlugin()) await untilDeviceReady()
  return signOnPlugin()
}

/** What this device lacks to tell the app who is signed in. */
export function lackedForSignOn(): string | undefined {
  if (isHalyard() || signOnPlugin()) return
  if (userAgent().includes('Halyard')) return 'window.sendHALYARDevent'
  return native() ? '"KV-SSO" (nativeContainer.services)' : 'window.nativeContainer'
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
