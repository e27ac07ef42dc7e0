import type { AbortHandle } from '@/core/requests-under-way'
import { settings } from '@/core/settings'

interface NetworkRequest {
  method: string
  /** The absolute address. */
  url: string
  headers: Record<string, string>
  body?: string
  /** Sends and accepts cookies, though the server isn't the one of the page. */
  withCookies?: boolean
}

export interface NetworkReply {
  /** The HTTP status, or -1 if no answer came. */
  status: number
  statusText: string
  headers: Record<string, string>
  body: string
}

/** All requests pass through here. Tests replace it with the simulated back end. */
export const network = {
  async send(request: NetworkRequest, handle: AbortHandle): Promise<NetworkReply> {
    // In a browser, the page's server relays the requests. An app that was opened from files calls the services
    // directly.
    if (location.protocol !== 'file:')
      return sendUnkept({ ...request, url: settings.relay + request.url }, handle)
    // In a page from a file, some web views let only XMLHttpRequest out. A failed read can be tried again that way,
    // but a change must be sent only once.
    const isRead = request.method === 'GET' && handle.purpose !== 'change'
    const reply = isRead ? await sendUnkept(request, handle) : NO_ANSWER
    return reply === NO_ANSWER && !handle.released ? sendFromFile(request, handle) : reply
  },
}

const NO_ANSWER: NetworkReply = { status: -1, statusText: '', headers: {}, body: '' }

/**
 * Sends a request whose reply the web view must not cache. Two associates can request the same address, and the
 * second one would get the first one's reply. XMLHttpRequest can't turn the cache off without an extra header, so
 * this uses fetch.
 */
function sendUnkept({ method, url, headers, body, withCookies }: NetworkRequest, handle: AbortHandle) {
  // Web views before Chromium 66 can't abort a request. The app just stops waiting for it.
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

/** Not all servers send UTF-8. The encoding is named in the header or at the start of the XML. */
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
