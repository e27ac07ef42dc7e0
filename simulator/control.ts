import type { IncomingMessage } from 'node:http'
import { faultOf } from './faults.ts'
import { bodyOf, json, plain } from './http.ts'
import { newSimulation, type Simulation } from './simulation.ts'
import { layOver, signedInUser } from './store.ts'
import { stores } from './store/stores.ts'
import { Refusal, type SimulatedResponse } from './types.ts'

type Action = (simulation: Simulation, body: () => Promise<Record<string, unknown>>) => unknown

/** What journeys, the bench and anyone with curl can ask of the simulator. */
const addresses: Record<string, Record<string, Action>> = {
  '/simulator/requests': {
    GET: ({ requests }) => requests,
    DELETE: ({ requests }) => void requests.splice(0),
  },
  '/simulator/store': {
    GET: ({ store }) => store,
    PUT: async ({ store }, body) => layOver(store, await body()),
  },
  '/simulator/stores': {
    GET: () => stores,
  },
  '/simulator/faults': {
    GET: ({ faults }) => faults,
    POST: async ({ faults }, body) => void faults.push(faultOf(await body())),
    DELETE: ({ faults }) => void faults.splice(0),
  },
  '/simulator/reset': {
    POST: (simulation) => void Object.assign(simulation, newSimulation()),
  },
  '/DevUser/components/dev-user.json': {
    GET: ({ store }) => ({ user: signedInUser(store) }),
  },
}

/** The answer of a control address, or nothing when the path is none. */
export async function control(
  path: string,
  request: IncomingMessage,
  simulation: Simulation,
): Promise<SimulatedResponse | undefined> {
  const actions = addresses[path]
  if (!actions) return undefined
  const action = actions[request.method!]
  if (!action) return plain(405, `${path} takes ${Object.keys(actions).join(', ')}`)
  const result = await action(simulation, async () => recordIn(await bodyOf(request)))
  return result === undefined ? { status: 204, headers: {}, body: '' } : json(result)
}

function recordIn(body: string): Record<string, unknown> {
  try {
    const record = JSON.parse(body)
    if (record && typeof record === 'object' && !Array.isArray(record)) return record
  } catch {
    // told below
  }
  throw new Refusal('The body must be a JSON record')
}
