import type { AbortHandle } from '@/core/requests-under-way'
import { settings } from '@/core/settings'

interface NetworkRequest {
  method: string
  /** Absolute. */
  url: string
  headers: Record<string, string>
  body?: string
  /** Takes and sends cookies, though the server is not that of the page. */
  withCookies?: boolean
}

export interface NetworkReply {
  /** -1 when no answer came. */
  status: number
  statusText: string
  headers: Record<string, string>
  body: string
}

/** The one door to the network. Tests put the simulated back end behind it. */
export const network = {
  async send(request: NetworkRequest, handle: AbortHandle): Promise<NetworkReply> {
    // Only a server can relay. Opened from files, the app is on a device.
    if (location.protocol !== 'file:')
      return sendUnkept({ ...request, url: settings.relay + request.url }, handle)
    // From there, some web views let only older requests out. What is read can be asked twice, a change cannot.
    const isRead = request.method === 'GET' && handle.purpose !== 'change'
    const reply = isRead ? await sendUnkept(request, handle) : NO_ANSWER
    return reply === NO_ANSWER && !handle.released ? sendFromFile(request, handle) : reply
  },
}

const NO_ANSWER: NetworkReply = { status: -1, statusText: '', headers: {}, body: '' }

/**
 * The web view keeps no answer: it would give one associate's to the next, whose request has the same address. Only
 * this way it can be told so without a word to the server.
 */
function sendUnkept({ method, url, headers, body, withCookies }: NetworkRequest, handle: AbortHandle) {
  // Web views before Chromium 66 can't break a request off. The app stops waiting for it all the same.
  const abort = window.AbortController && new window.AbortController()
  const request = new Request(url, {
    method,
    headers,
    body,
    cache: 'no-store',
    credentials: withCookies ? 'include' : 'same-origin',
    signal: abort?.signal,
  })
  const ended = new Promise<NetworkReply>((resolve) =>
    handle.onRelease(() => {
      resolve(NO_ANSWER)
      abort?.abort()
    }),
  )
  const answered = fetch(request).then(async (response): Promise<NetworkReply> => {
    const { status, statusText } = response
    const received: Record<string, string> = {}
    response.headers.forEach((value, name) => (received[name] = value))
    const bytes = await response.arrayBuffer()
    return { status, statusText, headers: received, body: decode(bytes, received['content-type']) }
  })
  return Promise.race([ended, answered.catch(() => NO_ANSWER)])
}

/** Not all servers write Unicode. They say so in the header, or at the head of their XML. */
function decode(bytes: ArrayBuffer, type = '') {
  const read = (charset: string) => new TextDecoder(charset).decode(bytes)
  const text = read('utf-8')
  const [, charset] =
    /charset="?([\w-]+)/i.exec(type) ?? /^<\?xml[^>]*encoding=["']([\w-]+)/.exec(text.slice(0, 100)) ?? []
  if (!charset || /^utf-?8$/i.test(charset)) return text
  try {
    return read(charset)
  } catch {
    return text
  }
}

const sendFromFile = ({ method, url, headers, body, withCookies }: NetworkRequest, handle: AbortHandle) =>
  new Promise<NetworkReply>((resolve) => {
    const request = new XMLHttpRequest()
    const finish = () => resolve(readReply(request))
    request.onload = finish
    request.onerror = finish
    request.onabort = finish
    request.open(method, url)
    request.withCredentials = !!withCookies
    for (const name in headers) request.setRequestHeader(name, headers[name])
    request.send(body)
    handle.onRelease(() => request.abort())
  })

const readReply = (request: XMLHttpRequest): NetworkReply => ({
  status: request.status || -1,
  statusText: request.statusText,
  headers: readHeaders(request.getAllResponseHeaders()),
  body: request.responseText,
})

const readHeaders = (lines: string): Record<string, string> =>
  Object.fromEntries(
    lines
      .trim()
      .split(/[\r\n]+/)
      .filter((line) => line.includes(':'))
      .map((line) => [
        line.slice(0, line.indexOf(':')).toLowerCase(),
        line.slice(line.indexOf(':') + 1).trim(),
      ]),
  )
