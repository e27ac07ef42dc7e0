import type { IncomingMessage, ServerResponse } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'
import { answer } from './back-end/index.ts'
import { spoil, type Fault } from './faults.ts'
import { bodyOf, refused, send } from './http.ts'
import type { ReceivedRequest, Simulation } from './simulation.ts'
import type { Store } from './store.ts'
import type { SimulatedRequest, SimulatedResponse } from './types.ts'

/** Hands a back-end request to the simulated back end, as if it had been sent to the address itself. */
export async function relay(
  url: string,
  request: IncomingMessage,
  response: ServerResponse,
  simulation: Simulation,
) {
  const { store, requests, faults } = simulation
  const received: ReceivedRequest = { operation: operationOf(url), ...(await sent(url, request)) }
  requests.push(received)

  const fault = spoil(faults, received.operation)
  if (fault?.drop) {
    received.answer = { status: 0, body: 'The connection was broken, as asked' }
    return breakOff(response)
  }

  response.on('close', () => {
    if (!response.writableFinished) received.dropped = true
  })
  const reply = spoiled(fault) ?? (await answered(received, store))
  if (fault?.delay) await wait(fault.delay)
  received.answer = { status: reply.status, body: reply.body }
  send(response, reply)
}

const operationOf = (url: string) =>
  decodeURIComponent(
    url
      .replace(/[?#].*/, '')
      .replace(/\/+$/, '')
      .split('/')
      .pop()!,
  )

async function sent(url: string, request: IncomingMessage): Promise<SimulatedRequest> {
  const headers = Object.entries(request.headers).map(([name, value]) => [name, String(value)])
  return {
    method: request.method!,
    url,
    headers: { ...Object.fromEntries(headers), host: url.split('/')[2] ?? '' },
    body: await bodyOf(request),
  }
}

async function answered(request: SimulatedRequest, store: Store) {
  try {
    return await answer(request, store)
  } catch (error) {
    return refused(error)
  }
}

function spoiled(fault?: Fault): SimulatedResponse | undefined {
  if (fault?.status === undefined && fault?.body === undefined) return undefined
  const body = fault.body ?? ''
  const type = /^\s*</.test(body) ? 'text/xml' : /^\s*[[{]/.test(body) ? 'application/json' : 'text/plain'
  return { status: fault.status ?? 200, headers: { 'content-type': `${type}; charset=utf-8` }, body }
}

/** Headers that contradict each other: a browser would quietly repeat a request whose connection just closes. */
function breakOff(response: ServerResponse) {
  response.socket?.end('HTTP/1.1 200 OK\r\nContent-Length: 1\r\nContent-Length: 2\r\n\r\n')
}
