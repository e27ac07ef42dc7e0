/*
 * Answers a relayed request and keeps a record of it. The request is listed first, then a fault
 * that was set for its operation may replace or delay the reply, and otherwise the simulated back
 * end answers. The same entry later receives the answer or the mark that the client left.
 */
import type { IncomingMessage, ServerResponse } from 'node:http'
import { setTimeout as wait } from 'node:timers/promises'
import { answer } from './back-end/index.ts'
import { spoil, type Fault } from './faults.ts'
import { bodyOf, refused, send } from './http.ts'
import type { ReceivedRequest, Simulation } from './simulation.ts'
import type { Store } from './store.ts'
import type { SimulatedRequest, SimulatedResponse } from './types.ts'

/**
 * Isn't part of the simulation, so a reset doesn't start the ids again.
 */
let received = 0

/** Hands a request to the simulated back end, as if the device had sent it to that address. */
export async function relay(
  url: string,
  request: IncomingMessage,
  response: ServerResponse,
  simulation: Simulation,
) {
  const { store, requests, faults } = simulation
  const entry: ReceivedRequest = {
    id: ++received,
    operation: operationOf(url),
    ...(await sent(url, request)),
  }
  // Listed before the answer is known, so a request that still waits is visible.
  requests.push(entry)

  const markDropped = () => void (entry.dropped = true)
  response.on('close', markDropped)
  const fault = spoil(faults, entry.operation)
  // A fault with a status, a body or a drop bypasses the back end, so the store doesn't change. A
  // fault with only a delay gets the true reply.
  const reply = spoiled(fault) ?? (await answered(entry, store))
  if (fault?.delay) await wait(fault.delay)
  // A connection also closes after a normal reply, which must not count as dropped.
  response.off('close', markDropped)

  entry.answer = { status: reply.status, body: reply.body }
  // Status 0 stands for no reply at all.
  if (reply.status) send(response, { ...reply, headers: { ...kept(), ...reply.headers } })
  else breakOff(response)
}

/** Real servers send headers that let a browser cache their replies for a while. */
const kept = () => ({
  'cache-control': 'private',
  'last-modified': new Date(Date.now() - 86_400_000).toUTCString(),
})

/**
 * The path "/a/first?q=1" gives "first".
 */
const operationOf = (url: string) => url.split(/[?#]/)[0]!.split('/').filter(Boolean).pop()!

async function sent(url: string, request: IncomingMessage): Promise<SimulatedRequest> {
  const headers = Object.entries(request.headers).map(([name, value]) => [name, String(value)])
  // The device's host is that of the relayed address, not of the simulator.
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
  if (fault?.drop) return { status: 0, headers: {}, body: 'The connection was broken, as asked' }
  if (fault?.status === undefined && fault?.body === undefined) return undefined
  const body = fault.body ?? ''
  // Guesses the type from the first character that isn't a space: "<" means XML, "[" or "{" JSON.
  const type = /^\s*</.test(body) ? 'text/xml' : /^\s*[[{]/.test(body) ? 'application/json' : 'text/plain'
  return { status: fault.status ?? 200, headers: { 'content-type': `${type}; charset=utf-8` }, body }
}

/** Breaks the connection by contradicting headers. If it just closed, the browser would silently repeat the request. */
function breakOff(response: ServerResponse) {
  response.socket?.end('HTTP/1.1 200 OK\r\nContent-Length: 1\r\nContent-Length: 2\r\n\r\n')
}
