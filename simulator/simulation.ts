import type { Fault } from './faults.ts'
import { newStore, type Store } from './store.ts'
import type { SimulatedRequest, SimulatedResponse } from './types.ts'

/** What lives between two resets. */
export interface Simulation {
  store: Store
  /** Oldest first. */
  requests: ReceivedRequest[]
  faults: Fault[]
}

export interface ReceivedRequest extends SimulatedRequest {
  id: number
  /** The last part of the address's path. */
  operation: string
  answer?: Pick<SimulatedResponse, 'status' | 'body'>
  /** The client went away before it had its answer. */
  dropped?: true
}

export const newSimulation = (): Simulation => ({ store: newStore(), requests: [], faults: [] })
