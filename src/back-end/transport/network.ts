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
  send(
    { method, url, headers, body, withCookies = false }: NetworkRequest,
    handle: AbortHandle,
  ): Promise<NetworkReply> {
    return new Promise((resolve) => {
      const request = new XMLHttpRequest()
      const finish = () => resolve(readReply(request))
      request.onload = finish
      request.onerror = finish
      request.onabort = finish
      request.open(method, relay() + url)
      request.withCredentials = withCookies
      for (const name in headers) request.setRequestHeader(name, headers[name])
      request.send(body)
      handle.onRelease(() => request.abort())
    })
  },
}

/** Only a server can relay. Opened from files, the app is on a device. */
const relay = () => (location.protocol === 'file:' ? '' : settings.relay)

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
