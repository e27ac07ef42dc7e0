import { network } from '../src/back-end/transport/network'
import type { UserDetails } from '../src/core/user'
import { answer } from './back-end/index.ts'
import { settings } from './back-end/settings.ts'
import { refused } from './http.ts'
import { layOver, newStore, signedInUser } from './store.ts'
import type { SimulatedRequest, SimulatedResponse } from './types.ts'

/**
 * An answer; none at all; none to what the store has done, either because the connection breaks ("unheard") or until the
 * app gives up ("unanswered"); or the true one when something has come about.
 */
type Spoiled = Partial<SimulatedResponse> | 'silence' | 'unheard' | 'unanswered' | Promise<unknown>

/**
 * For tests of services: the simulated back end in place of the network. `changes` are laid over the store.
 * What the back end refuses comes back with its reason, as an answer with an error status.
 */
export function simulatedBackEnd(changes: Record<string, unknown> = {}) {
  const store = newStore()
  layOver(store, changes)
  const requests: SimulatedRequest[] = []
  const logged: SimulatedRequest[] = []
  let cookie = ''
  const spoiled: { answer: Spoiled; operation: string }[] = []

  network.send = async ({ method, url, headers, body = '', withCookies }, handle) => {
    const all = withCookies && cookie ? { ...headers, cookie } : headers
    const lowerCase = Object.entries(all).map(([name, value]) => [name.toLowerCase(), value])
    const request = { method, url, headers: Object.fromEntries(lowerCase), body }
    if (url === settings.logCollector.url) {
      logged.push(request)
      return { status: 200, statusText: '', headers: {}, body: '' }
    }
    requests.push(request)
    const place = spoiled.findIndex(({ operation }) => url.endsWith(operation))
    const next = place < 0 ? undefined : spoiled.splice(place, 1)[0]!.answer
    const reply =
      next === 'silence'
        ? released(handle)
        : next === 'unheard'
          ? answered(request).then(() => noAnswer)
          : next === 'unanswered'
            ? answered(request).then(() => released(handle))
            : next && 'then' in next
              ? next.then(() => answered(request))
              : next
                ? { status: 200, headers: {}, body: '', ...next }
                : answered(request)
    const { status, headers: sent, body: text } = await Promise.race([reply, released(handle)])
    if (withCookies && sent['set-cookie']) cookie = sent['set-cookie'].split(';')[0]!
    return { status: status || -1, statusText: '', headers: sent, body: text }
  }

  /** A failed test shows what was printed: there the reason may be that the store refused something. */
  const answered = async (request: SimulatedRequest): Promise<SimulatedResponse> => {
    const reply = await answer(request, store).catch(refused)
    const { status, body } = reply
    if (status !== 200 || /success\W+false/.test(body)) {
      const reason = body.replace(/(<[^>]*>)+/g, ' ')
      console.error(`The simulated store refused ${request.method} ${request.url} (${status}): ${reason}`)
    }
    return reply
  }

  return {
    store,
    user: { siteType: 'Store', ...signedInUser(store) } as UserDetails,
    /** Oldest first, their headers in lower case. */
    requests,
    /** The usage log comes seconds after what it tells of, even from the test before. */
    logged,
    sent: (operation: string) => requests.filter(({ url }) => url.endsWith(`/${operation}`)),
    /** Answers the next request with this, never or later: any, or the next one of an operation. */
    spoilNext: (answer: Spoiled, operation = '') => void spoiled.push({ answer, operation }),
  }
}

const noAnswer: SimulatedResponse = { status: 0, headers: {}, body: '' }

const released = (handle: { onRelease(listener: () => void): void }) =>
  new Promise<SimulatedResponse>((resolve) => handle.onRelease(() => resolve(noAnswer)))
