import { reactive } from 'vue'
import type { WrapperOptions } from '@/back-end/operation'
import { limited } from '@/back-end/transport/call'
import { Encryption } from '@/back-end/transport/encryption'
import { sendHttp, type HttpFailure } from '@/back-end/transport/http'
import {
  checkRestResponseForError,
  checkRestResponseForRefusal,
  unreadableReply,
} from '@/back-end/transport/reply-check'
import { settings } from '@/core/settings'
import type { UserDetails } from '@/core/user'

const SERVICE_PATH = '/mfe-services'
/** The service accepts a cookie for 15 minutes. We renew it after 10. */
const AUTHORIZED_MS = 10 * 60_000

interface FSSRequest {
  method: 'GET' | 'POST'
  /** The part of the address after `SERVICE_PATH`, written with `url`. */
  path: string
  data?: object
}

interface FSSCall<T> extends FSSRequest, WrapperOptions {
  /** Turns the reply into the result. The reply may be undefined. */
  adapter: (answer: any) => T
}

/** The service identifies the associate by one cookie. Cached replies are for this associate only. */
interface Session {
  userid: string
  site: string
  country: string
  authorizedUntil: number
  answers: Map<string, { text: string; until: number }>
}

let current: Session | undefined

/**
 * Calls the service for features. A request is sent again only if the authorization has expired. Requests can't be
 * cancelled, but they fail without a reply; otherwise a lost confirmation would go unnoticed.
 */
export const FSSBaseWebservice = {
  authenticate: ({ user }: WrapperOptions) => authorize(sessionOf(user)),

  async callService<T extends object>({ user, adapter, ...request }: FSSCall<T>): Promise<T> {
    return adapted(await ask(sessionOf(user), request), adapter)
  },

  /** Keeps the reply for this many seconds. Every caller gets its own copy. */
  async callCacheService<T extends object>(call: FSSCall<T>, seconds: number): Promise<T> {
    const { user, adapter, ...request } = call
    const session = sessionOf(user)
    const known = session.answers.get(request.path)
    if (known && Date.now() < known.until) return adapted(JSON.parse(known.text), adapter)
    const answer = await ask(session, request)
    const text = JSON.stringify(answer ?? null)
    session.answers.set(request.path, { text, until: Date.now() + seconds * 1000 })
    return adapted(answer, adapter)
  },
}

/** Makes the result reactive, so that all screens that use it see later changes. */
const adapted = <T extends object>(answer: unknown, adapter: (answer: any) => T) =>
  reactive(adapter(answer)) as T

function sessionOf({ userid, site, country }: UserDetails): Session {
  const isSame = current?.userid === userid && current.site === site && current.country === country
  if (!current || !isSame) current = { userid, site, country, authorizedUntil: 0, answers: new Map() }
  return current
}

async function authorize(session: Session) {
  const data = { storeNumber: parseInt(session.site, 10), loginName: session.userid }
  await send({ method: 'POST', path: '/api/user/authorize', data })
  // There is only one cookie, and it is now this associate's. If another one has signed in meanwhile, they must
  // authorize again.
  if (current) current.authorizedUntil = 0
  session.authorizedUntil = Date.now() + AUTHORIZED_MS
}

async function ask(session: Session, request: FSSRequest): Promise<unknown> {
  if (Date.now() < session.authorizedUntil) {
    try {
      return await answerTo(request)
    } catch (failure) {
      if ((failure as HttpFailure).status !== 403) throw failure
    }
  }
  await authorize(session)
  return answerTo(request)
}

async function answerTo(request: FSSRequest) {
  const data = await send(request)
  const isRead = request.method === 'GET'
  const refusal = checkRestResponseForRefusal(data, isRead ? undefined : 'change')
  if (refusal) throw refusal
  // A change may be answered with a word such as "OK".
  if (typeof data === 'string' && isRead) throw unreadableReply()
  return data
}

/** Returns undefined if the reply is empty, which is no failure here. */
async function send({ method, path, data }: FSSRequest) {
  const signedPath = SERVICE_PATH + path
  const body = data && JSON.stringify(data)
  // "05 Mar 2024 14:07:09"
  const moment = new Date().toUTCString().slice(5, 25)
  const signed = [method, body && Encryption.createDigest(body), 'application/json', moment, signedPath]
  const headers = {
    ApiKey: settings.featureSpaceApiKey,
    Hash: Encryption.createHMAC(settings.featureSpaceApiKey, signed.join('')),
    ExactMoment: moment,
  }
  const { FeatureSpace } = settings.services
  const address = FeatureSpace && FeatureSpace + signedPath
  const request = { method, url: address, headers, data: body, withCookies: true }
  const reply = (await limited(address, (handle) => sendHttp(request, handle))).data
  if (!reply || !String(reply).trim()) return
  const error = checkRestResponseForError(reply)
  if (error) throw error
  return reply
}
