import type { AbortHandle } from '@/core/requests-under-way'
import { whetherOffline } from '@/core/device/web-view'
import { network, type NetworkReply } from './network'

interface HttpRequest {
  method: string
  /** Undefined if the deployment has no address for the service. */
  url: string | undefined
  /** Headers without a value are not sent. */
  headers?: Headers
  /** A text is sent as it is, and anything else as JSON. */
  data?: unknown
  /** Set if the service identifies the associate by a cookie. */
  withCookies?: boolean
}

export type Headers = Record<string, string | undefined>

export interface HttpReply {
  status: number
  statusText: string
  headers: Record<string, string>
  /** The reply as the server sent it. */
  text: string
  /** The parsed reply if it is JSON, else its text. */
  data: unknown
}

/** A request without a success status fails with this record. It holds the address, but no secrets. */
export interface HttpFailure {
  /** The HTTP status, or -1 if no answer came. */
  status: number
  statusText: string
  data: unknown
  headers: Record<string, string>
  config: { method: string; url: string }
  /** Set if the call was cancelled. */
  aborted?: boolean
  /** Set if the request never left the device. "offline" means that the device had no connection. */
  unsent?: true | 'offline'
}

export async function sendHttp(request: HttpRequest, handle: AbortHandle): Promise<HttpReply> {
  const reply = await exchange(request, handle)
  const data = decode(reply)
  if (reply.status >= 200 && reply.status < 300) return { ...reply, text: reply.body, data }
  const { status, statusText, headers, unsent } = reply
  const config = { method: request.method, url: request.url ?? '' }
  throw {
    status,
    statusText,
    data,
    headers,
    config,
    ...(handle.aborted && { aborted: true }),
    ...(unsent && { unsent }),
  } satisfies HttpFailure
}

/** Adds headers, and replaces those of the same name. Upper and lower case don't matter. */
export function withHeaders(headers: Headers, more: Headers = {}): Headers {
  const result = { ...headers }
  for (const name in more) {
    for (const earlier in result) if (earlier.toLowerCase() === name.toLowerCase()) delete result[earlier]
    result[name] = more[name]
  }
  return result
}

async function exchange(
  { method, url, headers, data, withCookies }: HttpRequest,
  handle: AbortHandle,
): Promise<NetworkReply & Pick<HttpFailure, 'unsent'>> {
  const unsent = (statusText: string, why: HttpFailure['unsent'] = true) => ({
    ...{ status: -1, statusText, headers: {}, body: '' },
    unsent: why,
  })
  if (!url) return unsent('this deployment has no address for the call')
  if (leadsElsewhere.test(url)) return unsent('a part of the path is no name')
  if (handle.released) return unsent('the call ended before it was sent')
  try {
    const isOffline = whetherOffline()
    const reply = await network.send({ method, url, withCookies, ...content(headers, data) }, handle)
    const isAnswered = reply.status !== -1
    return isOffline(isAnswered) && !handle.released
      ? unsent('the device has no connection', 'offline')
      : reply
  } catch {
    // The error isn't logged, because it may quote a header with a password.
    return unsent('the web view refused the request')
  }
}

/**
 * A path with "." or ".." as a segment, such as a scanned "..", would lead to another address. Encoding doesn't
 * prevent that.
 */
const leadsElsewhere = /^[^?]*\/\.{1,2}(\/|\?|$)/

function content(headers: Headers = {}, data: unknown) {
  const sent = Object.entries(headers).filter((header): header is [string, string] => header[1] != null)
  if (data == null) return { headers: Object.fromEntries(sent) }
  const typed = withHeaders({ 'Content-Type': 'application/json' }, Object.fromEntries(sent))
  return {
    headers: typed as Record<string, string>,
    body: typeof data === 'string' ? data : JSON.stringify(data),
  }
}

function decode({ headers, body }: NetworkReply): unknown {
  if (!looksLikeJson(body) && !headers['content-type']?.includes('json')) return body
  try {
    return JSON.parse(body)
  } catch {
    return body
  }
}

const looksLikeJson = (text: string) => /^\s*(\{[^]*\}|\[[^]*\])\s*$/.test(text)
