import type { Fault } from './faults.ts'
import { newStore, type Store } from './store.ts'
import type { SimulatedRequest, SimulatedResponse } from './types.ts'

/** The simulator's state, which a reset replaces. */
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
  /** The client closed the connection before the reply. */
  dropped?: true
}

export const newSimulation = (): Simulation => ({ store: newStore(), requests: [], faults: [] })
