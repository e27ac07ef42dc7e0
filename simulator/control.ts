/*
 * Lets tests and developers inspect and change a running simulation over HTTP. A table maps each
 * path and method to an action, which gets the live simulation plus the query and a function that
 * reads the body. `control` looks up the action, awaits it and turns its result into a reply. The
 * actions change the simulation in place, so later requests see the effect.
 */
import type { IncomingMessage } from 'node:http'
import { faultOf } from './faults.ts'
import { bodyOf, json, plain } from './http.ts'
import { newSimulation, type Simulation } from './simulation.ts'
import { layOver, signedInUser } from './store.ts'
import { samples } from './store/samples.ts'
import { stores } from './store/stores.ts'
import { Refusal, type SimulatedResponse } from './types.ts'

type Action = (simulation: Simulation, given: Given) => unknown

interface Given {
  body(): Promise<Record<string, unknown>>
  query: URLSearchParams
}

/** The addresses that journeys, the bench and developers with curl can use to control the simulator. */
const addresses: Record<string, Record<string, Action>> = {
  '/simulator/requests': {
    // `?last=2` gives the last two requests. Without `last`, `slice(-0)` starts at 0 and gives the
    // whole list.
    GET: ({ requests }, { query }) => requests.slice(-Number(query.get('last') ?? 0)),
    DELETE: ({ requests }) => void requests.splice(0),
  },
  '/simulator/store': {
    GET: ({ store }) => store,
    PUT: async ({ store }, { body }) => layOver(store, await body()),
  },
  '/simulator/stores': { GET: () => stores },
  '/simulator/samples': { GET: ({ store }) => samples(store) },
  '/simulator/faults': {
    GET: ({ faults }) => faults,
    POST: async ({ faults }, { body }) => void faults.push(faultOf(await body())),
    DELETE: ({ faults }) => void faults.splice(0),
  },
  '/simulator/reset': {
    // Overwrites the fields of the existing object, since whoever holds the simulation would not
    // notice a new one.
    POST: (simulation) => void Object.assign(simulation, newSimulation()),
  },
  '/DevUser/components/dev-user.json': {
    GET: ({ store }) => ({ user: signedInUser(store) }),
  },
}

/** Answers a request to a control address. Returns undefined for any other path. */
export async function control(
  address: string,
  request: IncomingMessage,
  simulation: Simulation,
): Promise<SimulatedResponse | undefined> {
  const [path, query] = address.split('?') as [string, string?]
  const actions = addresses[path]
  if (!actions) return undefined
  const action = actions[request.method!]
  if (!action) return plain(405, `${path} takes ${Object.keys(actions).join(', ')}`)
  // The body is read only when an action asks for it.
  const body = async () => recordIn(await bodyOf(request))
  const result = await action(simulation, { body, query: new URLSearchParams(query) })
  // Actions marked `void` give undefined and so end in an empty 204.
  return result === undefined ? { status: 204, headers: {}, body: '' } : json(result)
}

/**
 * Text that does not parse, null, plain values and arrays all end in the same refusal.
 */
function recordIn(body: string): Record<string, unknown> {
  try {
    const record = JSON.parse(body)
    if (record && typeof record === 'object' && !Array.isArray(record)) return record
  } catch {
    // Refused below.
  }
  throw new Refusal('The body must be a JSON record')
}
