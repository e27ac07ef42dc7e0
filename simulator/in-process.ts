import { network } from '../src/back-end/transport/network'
import type { UserDetails } from '../src/core/user'
import { answer } from './back-end/index.ts'
import { settings } from './back-end/settings.ts'
import { refused } from './http.ts'
import { layOver, newStore, signedInUser } from './store.ts'
import type { SimulatedRequest, SimulatedResponse } from './types.ts'

/**
 * Replaces a reply. "silence": no reply, and the store changes nothing. "unheard": the store makes the change, then
 * the connection breaks. "unanswered": the store makes the change, and no reply comes until the app gives up. A
 * promise delays the true reply.
 */
type Spoiled = Partial<SimulatedResponse> | 'silence' | 'unheard' | 'unanswered' | Promise<unknown>

/**
 * Puts the simulated back end in place of the network, for unit tests. A device that is offline doesn't reach it.
 * `changes` are laid over the store. A refused request gets an error status with the reason.
 */
export function simulatedBackEnd(changes: Record<string, unknown> = {}) {
  const store = newStore()
  layOver(store, changes)
  const requests: SimulatedRequest[] = []
  const logged: SimulatedRequest[] = []
  let cookie = ''
  const spoiled: { answer: Spoiled; operation: string }[] = []

  network.send = async ({ method, url, headers, body = '', withCookies }, handle) => {
    if (!navigator.onLine) return { status: -1, statusText: '', headers: {}, body: '' }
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
    const givenUp = new Promise<SimulatedResponse>((resolve) => handle.onRelease(() => resolve(noAnswer)))
    const reply = replyTo(request, givenUp, next)
    const { status, headers: sent, body: text } = await Promise.race([reply, givenUp])
    if (withCookies && sent['set-cookie']) cookie = sent['set-cookie'].split(';')[0]!
    return { status: status || -1, statusText: '', headers: sent, body: text }
  }

  async function replyTo(request: SimulatedRequest, givenUp: Promise<SimulatedResponse>, spoiled?: Spoiled) {
    if (spoiled === 'silence') return givenUp
    if (typeof spoiled === 'object' && !('then' in spoiled))
      return { status: 200, headers: {}, body: '', ...spoiled }
    if (typeof spoiled === 'object') await spoiled
    const reply = await answered(request)
    if (spoiled === 'unheard') return noAnswer
    return spoiled === 'unanswered' ? givenUp : reply
  }

  /** Prints each refusal. A failed test shows it, since it may be the reason. */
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
    /** Oldest first. The names of their headers are in lower case. */
    requests,
    /** Kept apart, because the usage log arrives seconds late and may come from the test before. */
    logged,
    sent: (operation: string) => requests.filter(({ url }) => url.endsWith(`/${operation}`)),
    /** Replaces the reply to the next request, or to the next one of the given operation. */
    spoilNext: (answer: Spoiled, operation = '') => void spoiled.push({ answer, operation }),
    /** Delays the replies to the next requests of an operation. The returned function lets them arrive. */
    hold(operation: string, times = 1) {
      let arrive!: () => void
      const answer = new Promise<void>((resolve) => (arrive = resolve))
      for (let next = 0; next < times; next++) spoiled.push({ answer, operation })
      return arrive
    },
  }
}

const noAnswer: SimulatedResponse = { status: 0, headers: {}, body: '' }
