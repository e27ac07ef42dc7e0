import { reactive } from 'vue'
import type { WrapperOptions } from '@/back-end/operation'
import { limited } from '@/back-end/transport/call'
import { Encryption } from '@/back-end/transport/encryption'
import { sendHttp, type HttpFailure } from '@/back-end/transport/http'
import { checkRestResponseForRefusal, unreadableReply } from '@/back-end/transport/reply-check'
import { settings } from '@/core/settings'
import type { UserDetails } from '@/core/user'

const SERVICE_PATH = '/mfe-services'
/** The service itself takes a cookie for 15 minutes. */
const AUTHORIZED_MS = 10 * 60_000

interface FSSRequest {
  method: 'GET' | 'POST'
  /** Path and query below the service's own, written with `url`. */
  path: string
  data?: object
}

interface FSSCall<T> extends FSSRequest, WrapperOptions {
  /** Makes the result of what the service says, which may be nothing. */
  adapter: (answer: any) => T
}

/** The service knows the associate by one cookie. What it said to one is nothing for the next. */
interface Session {
  userid: string
  site: string
  country: string
  authorizedUntil: number
  answers: Map<string, { text: string; until: number }>
}

let current: Session | undefined

/**
 * The service behind the features. Nothing but a lost authorization makes it ask twice. No call can be cancelled, but
 * one without an answer fails, or nobody would hear of a confirmation that was lost.
 */
export const FSSBaseWebservice = {
  authenticate: ({ user }: WrapperOptions) => authorize(sessionOf(user)),

  async callService<T extends object>({ user, adapter, ...request }: FSSCall<T>): Promise<T> {
    return adapted(await ask(sessionOf(user), request), adapter)
  },

  /** Asks once in so many seconds. Every caller gets a record of its own. */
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

/** From here on there is one record of the answer, which all who show it share. */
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
  // Whoever has signed in meanwhile must not go on with this associate's cookie.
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
  const { data } = await send(request)
  // A page came in its place.
  if (typeof data === 'string' && data.trim()) throw unreadableReply()
  const refusal = checkRestResponseForRefusal(data)
  if (refusal) throw refusal
  return data || undefined
}

function send({ method, path, data }: FSSRequest) {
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
  const address = FeatureSpace === null ? undefined : FeatureSpace + signedPath
  const request = { method, url: address, headers, data: body, withCookies: true }
  return limited(address, (handle) => sendHttp(request, handle))
}
